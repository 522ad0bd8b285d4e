#pragma once

#include "features/quests/DungeonDays.h"
#include "features/quests/UIDungeonEnteranceInfo.h"

/// Window of the weekday dungeons. The player can look at all days, and enter the dungeon of today.
class InterDungeonWeek : public DungeonDays
{
public:
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;

    void OnOpen() override;
    void UpdateData() { UpdateDayOfWeekTab(); }
    void DungeonInfoInit(int32_t zoneid) override { uiDungeonEnteranceInfo->Init(zoneid, IsClosed(zoneid)); }

    LAYOUT_FIELDS(uiDungeonEnteranceInfo)

protected:
    void started() override;
    int32_t GroupOfMonday() const override { return 201; }
};
