#pragma once

// Data of couples, as in the web API of the game server.

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <cstdint>

namespace Couple
{
/// A possible partner for the player, for example in search results.
struct CoupleData
{
    uint32_t playerid = 0;
    UserText nickname;
    eGENDER gender{};
    eCLASS wclass{};
    int32_t level = 0;
    eFACTION faction{};
    DateTime lasttime;   // last time in the game
    bool isDone = false; // the player has sent this candidate a request or a reply since the list was loaded

    FIELDS(playerid, nickname, gender, (wclass, "class"), level, faction, lasttime)
};

/// One of the two players of a couple.
struct CoupleInfo
{
    uint32_t playerid = 0;
    int32_t coupleid = 0;
    UserText nickname;
    int32_t level = 0;
    eCLASS wclass{};
    eFACTION faction{};
    DateTime lasttime;
    int32_t goout = 0;
    int32_t breakup = 0; // other than 0: wants to separate
    DateTime registtime;
    DateTime gifttime; // when this partner last sent a heart
    UserText message;
    DateTime messagetime;
    DateTime marrytime;
    int32_t couplepoint = 0;

    FIELDS(playerid, coupleid, nickname, level, (wclass, "class"), faction, lasttime, goout, breakup, registtime,
           gifttime, message, messagetime, marrytime, couplepoint)
};

struct HeartInfo
{
    uint32_t playerid = 0;
    DateTime recvtime;
    int32_t heartcount = 0;

    FIELDS(playerid, recvtime, heartcount)
};
} // namespace Couple
