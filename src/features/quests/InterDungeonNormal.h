#pragma once

#include "engine/ui/Sprite.h"
#include "features/quests/DungeonTabs.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "net/protocol/Enums.h"

/// Window of the training ground, the gold mine or the hall of masters.
class InterDungeonNormal : public DungeonTabs
{
public:
    Opt<Sprite> spriteDungeon;
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;
    eZONETYPE dungeontype{};

    void OnOpen(eZONETYPE type);
    void OnOpen() override;
    void UpdateData() { ShowTabs(dungeontype); }
    void DungeonInfoInit(int32_t zoneid) override { uiDungeonEnteranceInfo->Init(zoneid, false); }

    LAYOUT_FIELDS(spriteDungeon, uiDungeonEnteranceInfo)
};
