#pragma once

// What zones of several types have in common, for the client and the service.

#include "net/protocol/Enums.h"

constexpr bool isForParties(eZONETYPE type)
{
    return type >= eZONETYPE::ZONETYPE_PARTY_DUNGEON && type <= eZONETYPE::ZONETYPE_PARTY_FRIEND_DUNGEON;
}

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
