#pragma once

#include "features/quests/DungeonDays.h"
#include "features/quests/UIPartyDungeonInfo.h"

/// Window of the raid dungeons. Each day of the week has its own dungeons.
class InterRaidDungeon : public DungeonDays
{
public:
    Ref<UIPartyDungeonInfo> uiPartyDungeonInfo;

    void OnOpen() override;
    void DungeonInfoInit(int32_t zoneid) override { uiPartyDungeonInfo->Init(zoneid, IsClosed(zoneid)); }
    void OnClickDifficult() override;
    void OnClickDayOfWeek(int32_t dayOfWeek) override;

    LAYOUT_FIELDS(uiPartyDungeonInfo)

protected:
    int32_t GroupOfMonday() const override { return 1201; }
    void created() override;
    void started() override;
};
