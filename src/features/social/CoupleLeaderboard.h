#pragma once

// What the web API of the game server knows of couples.

#include "engine/Callback.h"
#include "features/social/CoupleData.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct ArenaPlayer;

namespace Couple
{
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
    /// Null when there is no answer.
    static void RequestCoupleList(Tab tab, Callback<void(const Couples*)> done);
    static void RequestCoupleFind(const std::string& nickname, Callback<void(const Couples*)> done);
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
