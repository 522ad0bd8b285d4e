/*
 * Represents one type of party dungeon in a list; a click logs the type and opens the list of its
 * dungeons. Both the content limit and the opened list depend on dungeonType.
 */
#include "features/quests/UIPartyDungeonListInfo.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/InterPartyDungeonList.h"
#include "ui/NGUIManager.h"

namespace
{
PART("UI/Parts/UIArenaListInfo.json", UIPartyDungeonListInfo)

const char* eventOf(eZONETYPE type)
{
    using enum eZONETYPE;
    switch (type) {
    case ZONETYPE_PARTY_DUNGEON: return "partydungeon_list";
    case ZONETYPE_PARTY_RAID_DUNGEON: return "partydungeon_raid_list";
    case ZONETYPE_PARTY_DEFENCE_DUNGEON: return "partydungeon_defence_list";
    case ZONETYPE_SKULL_DUNGEON: return "partydungeon_skull_list";
    // Null means that the type has no event; OnClick() then skips the logging but still opens the
    // list.
    default: return nullptr;
    }
}
} // namespace

int32_t UIPartyDungeonListInfo::ContentLimit() const { return InterPartyDungeonList::GetContentLimit(dungeonType); }

void UIPartyDungeonListInfo::OnClick()
{
    if (const char* const event = eventOf(dungeonType)) Analytics::LogEvent(event);
    NGUIManager::instance()
        ->GetUI<InterPartyDungeonList>(NGType::PartyDungeonList, true)
        ->OpenPartyDungeonUI(dungeonType);
}
