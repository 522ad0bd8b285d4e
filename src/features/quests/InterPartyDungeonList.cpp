/*
 * Decides which party dungeon types are unlocked or can be entered now, and opens their windows.
 * The static checks build on each other: listKinds gives the content limit, EnableDungeonEnter()
 * adds the state of the type's first zone, and CheckDungeon() applies that to the party types. The
 * badge and the FindOpen() override both rest on CheckDungeon(), so they agree on what is open.
 */
#include "features/quests/InterPartyDungeonList.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/quests/DungeonDays.h"
#include "features/quests/InterPartyDungeon.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterPartyDungeonList.prefab", InterPartyDungeonList)

using enum eZONETYPE;

struct ListKind
{
    eZONETYPE type;
    int32_t contentLimit;
    NGType window;
};
constexpr ListKind listKinds[] = {{ZONETYPE_PARTY_DUNGEON, 19, NGType::PartyDungeon},
                                  {ZONETYPE_PARTY_RAID_DUNGEON, 20, NGType::RaidDungeon},
                                  {ZONETYPE_PARTY_DEFENCE_DUNGEON, 21, NGType::PartyDungeon},
                                  {ZONETYPE_PARTY_OFFENCE_DUNGEON, 22, NGType::PartyDungeon},
                                  {ZONETYPE_SKULL_DUNGEON, 28, NGType::SkullDungeon}};

/// Returns the entry of listKinds for a zone type, or null.
const ListKind* find(eZONETYPE type)
{
    const ListKind* const found = std::ranges::find(listKinds, type, &ListKind::type);
    return found == std::end(listKinds) ? nullptr : found;
}

/// Returns the first zone id of a party dungeon type. For raids, the first one of the current day.
int32_t firstZone(eZONETYPE type)
{
    // Each type has a block of 100 ids that starts at 1 above a multiple of 100. A type with the
    // value 7 gives 700 - 99 = 601. For raids, the day moves this by tens: if Today() returns 3,
    // the id is 30 higher.
    return +type * 100 - 99 + (type == ZONETYPE_PARTY_RAID_DUNGEON ? 10 * DungeonDays::Today() : 0);
}
} // namespace

int32_t InterPartyDungeonList::GetContentLimit(eZONETYPE type)
{
    const ListKind* const kind = find(type);
    return kind ? kind->contentLimit : 0;
}

bool InterPartyDungeonList::CheckDungeonLimit(eZONETYPE type, bool showMessage)
{
    return GameData::CheckContentLimit(GetContentLimit(type), showMessage);
}

bool InterPartyDungeonList::EnableDungeonEnter(eZONETYPE type)
{
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(firstZone(type));
    // The id is only calculated, so it may have no row or belong to a zone of another type. Both
    // count as not enterable.
    return zone && zone->dwZoneType == type && CheckDungeonLimit(type, false) &&
           UIDungeonEnteranceInfo::CanEnter(*zone);
}

void InterPartyDungeonList::CheckDungeon(const Found& callback)
{
    for (const eZONETYPE type : {ZONETYPE_PARTY_DUNGEON, ZONETYPE_PARTY_RAID_DUNGEON, ZONETYPE_PARTY_DEFENCE_DUNGEON,
                                 ZONETYPE_PARTY_OFFENCE_DUNGEON, ZONETYPE_PARTY_FRIEND_DUNGEON})
        if (EnableDungeonEnter(type)) callback(type);
}

BADGE(NGType::PartyDungeonList, InterPartyDungeonList, Repeat)
void InterPartyDungeonList::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool isOpen = false;
    CheckDungeon([&](eZONETYPE) { isOpen = true; });
    actionResult(isOpen);
}

void InterPartyDungeonList::started() { uiTitlebar->SetTitle(Localization::text("ui_icon_Dungeon_party")); }

NGType InterPartyDungeonList::GetNGUIType(eZONETYPE type)
{
    const ListKind* const kind = find(type);
    return kind ? kind->window : NGType::None;
}

void InterPartyDungeonList::OpenPartyDungeonUI(eZONETYPE type)
{
    const NGType window = GetNGUIType(type);
    // The limit is checked first, so a locked type tells the player the reason even inside a
    // dungeon. The other two cases return without a message from here.
    if (!CheckDungeonLimit(type, true) || GameData::Inst()->isInDungeon() || window == NGType::None) return;
    const auto opened = NGUIManager::instance()->GetUI(window, true);
    // Several types share the PartyDungeon window, so it needs the type before OnOpen() reads it.
    // For the raid and skull windows the cast gives null and nothing is set.
    if (const auto dungeon = opened.as<InterPartyDungeon>()) dungeon->dungeontype = type;
    opened->OnOpen();
}

void InterPartyDungeonList::OnClose(bool bBack)
{
    DungeonHub::OnClose(bBack);
    BadgeManager::instance()->CheckBadgePath(NGType::PartyDungeonList);
}
