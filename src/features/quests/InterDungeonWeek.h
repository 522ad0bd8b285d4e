#pragma once

#include "features/quests/DungeonDays.h"
#include "features/quests/UIDungeonEnteranceInfo.h"

/// Window with a dungeon for each day of the week. The player can view all of them, but enter only today's.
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
