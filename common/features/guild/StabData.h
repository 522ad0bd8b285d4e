#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <cstdint>

// Enemies of a guild, as in the web API.

/// A player on the guild's target list, or proposed for it.
struct StabPlayer
{
    uint32_t playerid = 0;
    UserText nickname, munpaname;
    eCLASS wclass{};
    int32_t level = 0, battlepower = 0;
    int32_t count = 0; // number of members who have proposed the player
    eGENDER gender{};

    FIELDS(playerid, nickname, munpaname, (wclass, "class"), level, battlepower, count, gender)
};

/// A guild member who has killed players.
struct StabMember
{
    UserText nickname;
    int32_t count = 0;
    UserText enemy_nickname; // last victim
    DateTime lasttime;

    FIELDS(nickname, count, enemy_nickname, lasttime)
};

/// A player who has killed members of the guild.
struct StabEnemy
{
    int32_t munpaid = 0, enemyid = 0;
    UserText enemy_nickname, enemy_munpaname;
    int32_t count = 0;
    DateTime lasttime;

    FIELDS(munpaid, enemyid, enemy_nickname, enemy_munpaname, count, lasttime)
};
