#pragma once

#include "engine/ui/Sprite.h"
#include "features/quests/DungeonTabs.h"
#include "features/quests/UIPartyDungeonInfo.h"

/// The dungeons of one kind that parties go to: all but the raids, which have days of their own.
class InterPartyDungeon : public DungeonTabs
{
public:
    eZONETYPE dungeontype = eZONETYPE::ZONETYPE_PARTY_DUNGEON; // that the next opening shows
    Opt<Sprite> spriteDungeon;
    Ref<UIPartyDungeonInfo> uiPartyDungeonInfo;

    void OnOpen() override;
    void DungeonInfoInit(int32_t zoneid) override { uiPartyDungeonInfo->Init(zoneid, false); }
    void OnClickDifficult() override;

    LAYOUT_FIELDS(spriteDungeon, uiPartyDungeonInfo)
};
