/*
 * Fills the party dungeon window for the zone type in `dungeontype`. That field has to be set
 * before OnOpen(), which reads it to choose the tabs, the title and the picture. DungeonTabs does
 * the rest, including the switch of difficulty, for which this class only adds analytics events
 * for two of the types.
 */
#include "features/quests/InterPartyDungeon.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterPartyDungeon.prefab", InterPartyDungeon)

struct PartyKind
{
    eZONETYPE type;
    int32_t title; // text id
    const char* picture;
};
using enum eZONETYPE;
constexpr PartyKind partyKinds[] = {{ZONETYPE_PARTY_DUNGEON, 510, "map_009"},
                                    {ZONETYPE_PARTY_DEFENCE_DUNGEON, 512, "map_011"},
                                    {ZONETYPE_PARTY_OFFENCE_DUNGEON, 513, "map_012"},
                                    {ZONETYPE_PARTY_FRIEND_DUNGEON, 514, "map_013"}};
} // namespace

void InterPartyDungeon::OnOpen()
{
    constexpr int32_t dungeons = 207;
    DungeonTabs::OnOpen();
    ShowTabs(dungeontype);
    const PartyKind* const kind = std::ranges::find(partyKinds, dungeontype, &PartyKind::type);
    const bool isKnown = kind != std::end(partyKinds);
    // A type without an entry in partyKinds gets the general title 207, and the picture stays as
    // it is.
    uiTitlebar->SetTitle(TableHelper::GetString(isKnown ? kind->title : dungeons));
    if (isKnown) spriteDungeon->setSpriteName(kind->picture);
}

void InterPartyDungeon::OnClickDifficult()
{
    if (dungeontype == ZONETYPE_PARTY_DEFENCE_DUNGEON) Analytics::LogEvent("partydungeon_difficult_defence");
    if (dungeontype == ZONETYPE_PARTY_DUNGEON) Analytics::LogEvent("partydungeon_difficult");
    DungeonTabs::OnClickDifficult();
}
