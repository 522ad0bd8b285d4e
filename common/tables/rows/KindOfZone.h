#pragma once

// Properties of zones by type, shared by client and service.

#include "net/protocol/Enums.h"

constexpr bool isForParties(eZONETYPE type)
{
    return type >= eZONETYPE::ZONETYPE_PARTY_DUNGEON && type <= eZONETYPE::ZONETYPE_PARTY_FRIEND_DUNGEON;
}

/// Whether each party or player has an own instance of the zone.
constexpr bool isPrivate(eZONETYPE type)
{
    switch (type) {
    case eZONETYPE::ZONETYPE_FIELD:
    case eZONETYPE::ZONETYPE_COLLECT_DUNGEON:
    case eZONETYPE::ZONETYPE_SKULL_DUNGEON:
    case eZONETYPE::ZONETYPE_ARENA_3VS3:
    case eZONETYPE::ZONETYPE_MUNPA_TOWN:
    case eZONETYPE::ZONETYPE_MUNPA_DUNGEON:
    case eZONETYPE::ZONETYPE_MUNPA_BATTLE:
    case eZONETYPE::ZONETYPE_FACTION_DUNGEON: return false;
    default: return true;
    }
}

/// Whether each player gets a separate instance of the zone, even as a member of a party.
constexpr bool isForOne(eZONETYPE type) { return isPrivate(type) && !isForParties(type); }

/// Whether zones of this type are boss dungeons, with or without a time limit.
constexpr bool isForBosses(eZONETYPE type)
{
    return type == eZONETYPE::ZONETYPE_BOSS_DUNGEON_NOTIME || type == eZONETYPE::ZONETYPE_BOSS_DUNGEON_TIME;
}

/// Whether zones of this type give their clear_reward only for the player's first victory of the day. A victory in any such
/// zone counts.
constexpr bool hasFirstVictory(eZONETYPE type)
{
    return (type >= eZONETYPE::ZONETYPE_SCHEDULE_DUNGEON && type <= eZONETYPE::ZONETYPE_GOLD_DUNGEON) ||
           isForParties(type);
}

/// Whether the zone is for a faction war or a guild war.
constexpr bool isWar(eZONETYPE type)
{
    return type == eZONETYPE::ZONETYPE_FACTION_DUNGEON || type == eZONETYPE::ZONETYPE_MUNPA_BATTLE;
}
