#pragma once

// Couples in the web API of the game service.

#include "engine/Callback.h"
#include "features/social/CoupleData.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct ArenaPlayer;

namespace Couple
{
/// Lists of players in the window for finding a partner.
enum class Tab : int32_t { Recommand, Request, Receive };
enum class Action : int32_t { Request, Cancel, Refuse, Accept };

/// Web API requests for couples. Callbacks run on the main thread.
class Leaderboard
{
public:
    using Couples = std::vector<CoupleData>;

    /// Sends an action for all `players`. Does not support `Accept`, which is sent as a packet.
    static void RequestCoupleAction(const std::vector<uint32_t>& players, Action action, Callback<void(bool)> done);
    /// Requests a list of players. The callback receives null on failure.
    static void RequestCoupleList(Tab tab, Callback<void(const Couples*)> done);
    static void RequestCoupleFind(const std::string& nickname, Callback<void(const Couples*)> done);
    /// Both partners; empty without a partner; no value on failure.
    using Partners = std::optional<std::vector<CoupleInfo>>;
    static void RequestCoupleInfo(Callback<void(const Partners&)> done);
    /// Receives 1, the message as the service has stored it, and the time of the message. On failure, the first argument is 0.
    using MessageDone = Callback<void(int32_t, const UserText&, DateTime)>;
    static void RequestCoupleMessage(const std::string& message, MessageDone done);
    /// Requests a breakup. The callback receives 1 if the partner still has to agree, 2 if the couple can separate now, and 0
    /// or an error code on failure.
    static void RequestCoupleBreak(Callback<void(int32_t)> done);
    /// Hearts that one of the partners has received from the other this year. No value on failure.
    using Hearts = std::optional<std::vector<HeartInfo>>;
    static void RequestReceiveHeart(uint32_t playerid, Callback<void(const Hearts&)> done);
    /// Requests a player's public record. The callback receives null on failure.
    static void RequestPlayerInfo(uint32_t playerid, Callback<void(ArenaPlayer*)> done);
};
} // namespace Couple
