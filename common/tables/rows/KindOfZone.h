#pragma once

// What zones of several types have in common, for the client and the service.

#include "net/protocol/Enums.h"

constexpr bool isForParties(eZONETYPE type)
{
    return type >= eZONETYPE::ZONETYPE_PARTY_DUNGEON && type <= eZONETYPE::ZONETYPE_PARTY_FRIEND_DUNGEON;
}

/// Each party or player has it to himself.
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

/// Whoever enters it is alone there, also in a party.
constexpr bool isForOne(eZONETYPE type) { return isPrivate(type) && !isForParties(type); }

/// One boss after the other, each with a zone of its own.
constexpr bool isForBosses(eZONETYPE type)
{
    return type == eZONETYPE::ZONETYPE_BOSS_DUNGEON_NOTIME || type == eZONETYPE::ZONETYPE_BOSS_DUNGEON_TIME;
}

/// The first victory of a day, in whichever of these, brings its clear_reward as well.
constexpr bool hasFirstVictory(eZONETYPE type)
{
    return (type >= eZONETYPE::ZONETYPE_SCHEDULE_DUNGEON && type <= eZONETYPE::ZONETYPE_GOLD_DUNGEON) ||
           isForParties(type);
}

/// Of the factions or the guilds.
constexpr bool isWar(eZONETYPE type)
{
    return type == eZONETYPE::ZONETYPE_FACTION_DUNGEON || type == eZONETYPE::ZONETYPE_MUNPA_BATTLE;
}
