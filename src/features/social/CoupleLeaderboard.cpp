/*
 * Sends the requests about couples to the web service and turns the JSON replies into records for
 * the callbacks. Most requests pass through ask, which reduces a failed transfer and a refusal to
 * a null reply, so the callers need only one test. Lists pass through rowsOf, which drops single
 * bad records. Records that a callback receives by pointer belong to the reply handler and are
 * gone once the callback returns.
 */
#include "features/social/CoupleLeaderboard.h"

#include "engine/Json.h"
#include "features/arena/ArenaPlayer.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/User.h"

#include <array>

namespace Couple
{
namespace
{
Json bodyOf(uint32_t playerid) { return Json::object({{"playerid", playerid}}); }

/// Sends a request. The callback receives the reply, or null if there is none or the service has refused.
void ask(const std::string& action, const Json& body, Callback<void(const Json*)> done)
{
    ::Leaderboard::instance()->Request(action, body, [done](ReturnCode code, const Json& reply) {
        // The 1 passed to toInt stands in for a missing return code, so a reply without one counts
        // as a success.
        done(code == ReturnCode::OK && reply["returncode"].toInt(1) == 1 ? &reply : nullptr);
    });
}

/// Reads a list of records, and leaves out invalid ones.
template <class Row> std::vector<Row> rowsOf(const Json& list)
{
    std::vector<Row> rows;
    // Each record has its own Guard, so a bad one does not cost the rest of the list.
    for (const Json& entry : list.items())
        Guard("a row of a couple's list", [&] { rows.push_back(fromJson<Row>(entry)); });
    return rows;
}

void askForCouples(const std::string& action, const Json& body, const Callback<void(const Leaderboard::Couples*)>& done)
{
    ask(action, body, [done](const Json* reply) {
        if (!reply) return done(nullptr);
        const auto couples = rowsOf<CoupleData>((*reply)["couples"]);
        done(&couples);
    });
}
} // namespace

void Leaderboard::RequestCoupleAction(const std::vector<uint32_t>& players, Action action, Callback<void(bool)> done)
{
    // In the order of Action: Refuse is 2 and gives "rejectcouples". Accept is 3, for which at()
    // throws.
    constexpr std::array names{"invitecouples", "cancelcouples", "rejectcouples"};
    Json body = bodyOf(user().dwPlayerID);
    body.set("couples", toJson(players));
    ask(names.at(static_cast<size_t>(action)), body, [done](const Json* reply) { done(reply != nullptr); });
}

void Leaderboard::RequestCoupleList(Tab tab, Callback<void(const Couples*)> done)
{
    // In the order of Tab: Receive is 2 and gives "recvcouple". A new tab needs its name at the
    // same position.
    constexpr std::array names{"randomcouple", "sendcouple", "recvcouple"};
    askForCouples(names.at(static_cast<size_t>(tab)), bodyOf(user().dwPlayerID), done);
}

void Leaderboard::RequestCoupleFind(const std::string& nickname, Callback<void(const Couples*)> done)
{
    Json body = bodyOf(user().dwPlayerID);
    body.set("nickname", nickname);
    askForCouples("findcouple", body, done);
}

void Leaderboard::RequestCoupleInfo(Callback<void(const Partners&)> done)
{
    ask("coupleinfo", bodyOf(user().dwPlayerID),
        [done](const Json* reply) { done(reply ? Partners(rowsOf<CoupleInfo>((*reply)["couples"])) : std::nullopt); });
}

void Leaderboard::RequestCoupleMessage(const std::string& message, MessageDone done)
{
    Json body = bodyOf(user().dwPlayerID);
    body.set("message", message);
    ask("couplemassage", body, [done](const Json* reply) {
        if (!reply) return done(0, "", DateTime());
        const auto taken = fromJson<CoupleInfo>(*reply);
        done(1, taken.message, taken.messagetime);
    });
}

void Leaderboard::RequestCoupleBreak(Callback<void(int32_t)> done)
{
    ::Leaderboard::instance()->Request("couplebreak", bodyOf(user().dwPlayerID),
                                       [done](ReturnCode code, const Json& reply) {
                                           // Bypasses ask, which lets only code 1 through: here 2
                                           // and the error codes must reach the callback as well.
                                           // A failed transfer gives 0.
                                           const Json& result = reply["returncode"];
                                           done(code == ReturnCode::OK ? static_cast<int32_t>(result.toInt()) : 0);
                                       });
}

void Leaderboard::RequestReceiveHeart(uint32_t playerid, Callback<void(const Hearts&)> done)
{
    ask("couplehearlist", bodyOf(playerid), [done](const Json* reply) {
        // A reply in which "heart" is not an array counts as a failure, while an empty array gives
        // an empty list.
        const Json* const hearts = reply ? &(*reply)["heart"] : nullptr;
        done(hearts && hearts->isArray() ? Hearts(rowsOf<HeartInfo>(*hearts)) : std::nullopt);
    });
}

void Leaderboard::RequestPlayerInfo(uint32_t playerid, Callback<void(ArenaPlayer*)> done)
{
    ::Leaderboard::instance()->RequestLoadPlayerInfoArena(playerid, [done](ReturnCode code, const Json& reply) {
        // The same test as in ask, repeated because this request has its own method in
        // ::Leaderboard.
        if (code != ReturnCode::OK || reply["returncode"].toInt(1) != 1) return done(nullptr);
        auto player = fromJson<ArenaPlayer>(reply);
        done(&player);
    });
}
} // namespace Couple
