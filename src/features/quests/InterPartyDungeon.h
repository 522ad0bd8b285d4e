#pragma once

#include "engine/ui/Sprite.h"
#include "features/quests/DungeonTabs.h"
#include "features/quests/UIPartyDungeonInfo.h"

/// Window with the party dungeons of one type, for example the defence dungeons.
class InterPartyDungeon : public DungeonTabs
{
public:
    eZONETYPE dungeontype = eZONETYPE::ZONETYPE_PARTY_DUNGEON; // type that the next OnOpen() shows
    Opt<Sprite> spriteDungeon;
    Ref<UIPartyDungeonInfo> uiPartyDungeonInfo;

    void OnOpen() override;
    void DungeonInfoInit(int32_t zoneid) override { uiPartyDungeonInfo->Init(zoneid, false); }
    void OnClickDifficult() override;

    LAYOUT_FIELDS(spriteDungeon, uiPartyDungeonInfo)
};
