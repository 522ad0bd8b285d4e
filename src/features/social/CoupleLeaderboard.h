#pragma once

// What the web API of the game server knows of couples.

#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct ArenaPlayer;

namespace Couple
{
/// Somebody to be together with.
struct CoupleData
{
    uint32_t playerid = 0;
    UserText nickname;
    eGENDER gender{};
    eCLASS wclass{};
    int32_t level = 0;
    eFACTION faction{};
    DateTime lasttime;   // when he was last in the game
    bool isDone = false; // the player has asked or answered him since the list was loaded

    FIELDS(playerid, nickname, gender, (wclass, "class"), level, faction, lasttime)
};

/// One of the two.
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
    int32_t breakup = 0; // other than 0: wants to part
    DateTime registtime;
    DateTime gifttime; // when this one last sent a heart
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

/// The lists to choose somebody from. What is done with all of a list has its number.
enum class Tab : int32_t { Recommand, Request, Receive };
enum class Action : int32_t { Request, Cancel, Refuse, Accept };

/// Its requests. Each callback runs once, on the main thread.
class Leaderboard
{
public:
    using Couples = std::vector<CoupleData>;

    /// For all of these players. Not for `Accept`, which is a packet.
    static void RequestCoupleAction(const std::vector<uint32_t>& players, Action action, Callback<void(bool)> done);
    /// Empty when there is no answer.
    static void RequestCoupleList(Tab tab, Callback<void(const Couples&)> done);
    static void RequestCoupleFind(const std::string& nickname, Callback<void(const Couples&)> done);
    /// Both partners, or nobody. None when there is no answer.
    using Partners = std::optional<std::vector<CoupleInfo>>;
    static void RequestCoupleInfo(Callback<void(const Partners&)> done);
    /// 1 with the text as it was taken, or 0.
    using MessageDone = Callback<void(int32_t, const UserText&, DateTime)>;
    static void RequestCoupleMessage(const std::string& message, MessageDone done);
    /// 1: the partner has to agree. 2: he does, or is away for long. 0: no answer.
    static void RequestCoupleBreak(Callback<void(int32_t)> done);
    /// Those that this player has got. None when there is no answer.
    using Hearts = std::optional<std::vector<HeartInfo>>;
    static void RequestReceiveHeart(uint32_t playerid, Callback<void(const Hearts&)> done);
    /// Null when there is no answer.
    static void RequestPlayerInfo(uint32_t playerid, Callback<void(ArenaPlayer*)> done);
};
} // namespace Couple
