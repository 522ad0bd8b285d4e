#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>
#include <string>

/// Results of a guild in the guild war, as in the web API.
struct MunpaArenaData
{
    int32_t munpaid = 0;
    UserText munpaname;
    std::string mark; // see InterGuild::SetSprite
    int32_t win = 0, lose = 0, draw = 0, point = 0;

    FIELDS(munpaid, munpaname, mark, win, lose, draw, point)
};

/// A battle of the guild war.
struct MunpaArenaLogData
{
    int32_t munpaid = 0;
    int32_t duelid = 0; // the opponent
    UserText duelname;
    int32_t date = 0;   // yyyymmdd
    int32_t result = 0; // eGAME_RESULT

    FIELDS(munpaid, duelid, duelname, date, result)
};
