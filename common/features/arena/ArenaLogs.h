#pragma once

// Logs of arena fights, as in the web API.

#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <cstdint>

/// A fight in the single arena. Members that begin with "duel" describe the challenged player.
struct ArenaLogData
{
    int32_t time = 0; // seconds since 1970, by the server's clock
    int32_t playerid = 0;
    UserText nickname;
    int32_t level = 0;
    eCLASS job{};
    eGENDER gender{};
    int32_t ranking = 0, postranking = 0; // before and after the fight
    int32_t duelplayerid = 0;
    UserText duelnickname;
    int32_t duellevel = 0;
    eCLASS dueljob{};
    eGENDER duelgender{};
    int32_t duelranking = 0;
    int32_t win = 0; // 1: the challenger won

    FIELDS(time, playerid, nickname, level, job, gender, ranking, postranking, duelplayerid, duelnickname, duellevel,
           dueljob, duelgender, duelranking, win)
};

/// One player's result of a match in the team arena.
struct ArenaLogLeagueData
{
    int32_t time = 0;
    int32_t playerid = 0;
    eGAME_RESULT result{};
    int32_t killcount = 0, diecount = 0, givedamage = 0, getdamage = 0;
    int32_t prepoint = 0, postpoint = 0; // before and after the match
    int32_t arrangement = 0;             // 1: a placement match
    int32_t league = 0;

    FIELDS(time, playerid, result, killcount, diecount, givedamage, getdamage, prepoint, postpoint, arrangement, league)
};
