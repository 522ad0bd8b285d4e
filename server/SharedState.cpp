/*
 * Keeps the lists that tie players to each other, such as friendships and defeats, and answers
 * questions about who is a player, who is away and who may be shown to whom. Times of visits rest
 * on one value, `leftAt`, in seconds of Time::real(); absence() turns it into a span, which is
 * then taken from the service's clock or from UTC. endPause() writes `pauseEnded` and staysAway()
 * reads it, so that a quiet spell of the whole service does not make its players look inactive.
 * meetOthers() fills the same lists with samples.
 */
#include "server/SharedState.h"

#include "engine/Guard.h"
#include "engine/Time.h"
#include "net/protocol/packets/World.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/Names.h"
#include "server/GameService.h"
#include "server/player/Character.h"
#include "server/player/Periods.h"

#include <algorithm>
#include <ranges>

namespace server
{
// A pending request does not count. The pair is stored with the sender first, so it is compared in
// either order.
bool SharedState::areFriends(const Player& one, const Player& other) const
{
    const std::array ids{one.record.dwPlayerID, other.record.dwPlayerID};
    return std::ranges::any_of(friendships, [&](const Friendship& friendship) {
        return friendship.isMutual && std::ranges::is_permutation(friendship.players, ids);
    });
}

// The new entry goes to the end, which keeps the list in order of time; the search for what to
// drop relies on that.
void SharedState::defeated(const Player& killer, const Player& victim)
{
    constexpr ptrdiff_t remembered = 50; // for each victim
    const uint32_t id = victim.record.dwPlayerID;
    defeats.push_back({.killer = killer.record.dwPlayerID, .victim = id, .time = killer.service.now()});
    if (std::ranges::count(defeats, id, &Defeat::victim) <= remembered) return;
    const auto makesRoom = [&](const Defeat& old) { // keeps the last defeat by each unforgiven enemy
        // Seen from the end, the first match is this killer's latest defeat of the victim. The
        // search always finds something, as `old` itself matches. Addresses are compared because
        // two entries could have equal values.
        const auto isSame = [&](const Defeat& each) { return each.victim == id && each.killer == old.killer; };
        return old.victim == id &&
               (old.isForgiven || &*std::ranges::find_if(defeats | std::views::reverse, isSame) != &old);
    };
    // The first match is the oldest. If A has won the 1st and the 30th of 51 defeats, the 1st can
    // go, but the 30th stays until it is forgiven or A wins again.
    const auto oldest = std::ranges::find_if(defeats, makesRoom);
    // With 51 different unforgiven killers nothing can go, so a victim may have more than 50
    // entries.
    if (oldest != defeats.end()) defeats.erase(oldest);
}

// Must run before the arriving player counts as online: lastSeen() would then be the present
// moment, and the pause would never be noticed.
void SharedState::endPause(const GameService& service)
{
    constexpr TimeSpan pause = TimeSpan::days(10); // some players only play at weekends
    const auto isAway = [&](const Character* character) {
        return !character->isPerson || lastSeen(service, *character) + pause < service.now();
    };
    if (std::ranges::all_of(service.everybody(), isAway)) pauseEnded = service.now();
}

void SharedState::removeDeletedPlayers(GameService& service)
{
    const auto isGone = [&](uint32_t player) { return !service.character(player); };
    // Each updates other characters, which may fail to load.
    Guard("couples", [&] { couples.removeDeletedPlayers(service); });
    Guard("mentor groups", [&] { mentors.removeDeletedPlayers(service); });
    Guard("guilds", [&] { guilds.removeDeletedPlayers(service); });
    arenas.removeDeletedPlayers(service);
    std::erase_if(friendships,
                  [&](const Friendship& friendship) { return std::ranges::any_of(friendship.players, isGone); });
    std::erase_if(hearts, [&](const Heart& heart) { return isGone(heart.from) || isGone(heart.to); });
    std::erase_if(defeats, [&](const Defeat& defeat) { return isGone(defeat.killer) || isGone(defeat.victim); });
    std::erase_if(lostThings, [&](const LostThing& thing) { return isGone(thing.owner); });
    std::erase_if(exchange.offers, [&](const Offer& offer) { return isGone(offer.seller); });
}

// A new character at level 1 passes by its level alone, while one at level 30 needs experience or
// a day of attendance.
bool isPerson(const Player& player)
{
    // NPCs have a level without experience. Earlier versions did not count the days of attendance.
    const _USER_DATA& record = player.record;
    return record.HonorData.nAttendcount > 0 || record.llExp > 0 || record.nPoint[+ePOINT::LEVEL] == 1;
}

bool hasPlayed(const Player& player)
{
    return player.record.DateTime[+eDATETIME::DATETIME_DAILY].nDate != 0; // set with the first quests
}

Player& playerOf(GameService& service, const Json& request)
{
    Player* const player = service.player(static_cast<uint32_t>(request["playerid"].toInt()));
    if (!player) throw Refusal{ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER};
    return *player;
}

void notifyOfRequest(const Player& player, Player& other)
{
    other.send(_PACKET_BROADCAST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_WHISPER,
                                             .nSenderID = player.sequence,
                                             .eClass = player.record.eClass,
                                             .szNickName = player.record.szNickName,
                                             .szMessage = "[InviteWhisper]"});
}

// `condition` is called last, only for characters that have passed the other tests. NPCs are not
// left out by isPerson() here, so `condition` has to do it where they are unwanted. The pointers
// are the service's own.
std::vector<const Character*> others(const Player& player, const std::function<bool(const Character&)>& condition)
{
    std::vector<const Character*> found = player.service.everybody();
    std::erase_if(found, [&](const Character* other) {
        return other->player == &player || other->state == eSTATE::STATE_UNREGIST ||
               player.service.accessControl->isBanned(other->account) || !areAtPeace(player, *other) ||
               !condition(*other);
    });
    return found;
}

// `leftAt` may be negative, for a visit before Time::real() began: with real() at 100 and `leftAt`
// at -3600, the absence is 3700 seconds.
static TimeSpan absence(bool isOnline, double leftAt)
{
    return TimeSpan::seconds(isOnline ? 0 : Time::real() - leftAt);
}

DateTime lastSeen(const Player& player) { return player.service.now() - absence(player.connection, player.leftAt); }
DateTime lastSeen(const GameService& service, const Character& character)
{
    return service.now() - absence(character.isOnline(), character.leftAt);
}

DateTime lastSeenUtc(const Player& player) { return Time::utcNow() - absence(player.connection, player.leftAt); }
DateTime lastSeenUtc(const Character& character)
{
    return Time::utcNow() - absence(character.isOnline(), character.leftAt);
}

// The reverse of lastSeenUtc(), giving a value for `leftAt`. Two hours ago with real() at 500
// becomes 500 - 7200 = -6700. A time in the future counts as now.
double realTimeOf(DateTime lastSeenUtc)
{
    const TimeSpan away = Time::utcNow() - lastSeenUtc;
    return Time::real() - std::max(0.0, away.totalSeconds()); // the clock may have been ahead
}

// Both the last visit and the end of the last pause must lie further back than `after`. Someone
// last seen 20 days ago is not yet inactive if the pause ended 3 days ago.
bool staysAway(const GameService& service, const Character& character, TimeSpan after)
{
    const auto wasRecent = [after, now = service.now()](DateTime time) { return goesOn(now, time + after, after); };
    return !wasRecent(lastSeen(service, character)) && !wasRecent(service.sharedState->pauseEnded);
}

void meetOthers(Player& player)
{
    GameService& service = player.service;
    SharedState& sharedState = *service.sharedState;
    const uint32_t own = player.record.dwPlayerID;
    // Finds the character by name before it adds one, so a repeated name, such as "Iron Fan"
    // below, gives the same character with its level and `leftAt` set anew.
    const auto meet = [&](const std::string& name, eCLASS wclass, int32_t level, double hours) {
        Player* other = service.player(name);
        if (!other) other = &service.addPlayer(service.accounts->of(AuthType::Device, name), name, wclass);
        other->point(ePOINT::LEVEL) = level;
        other->record.HonorData.nAttendcount = level; // marks it as a player's
        other->updateAbilities();
        other->leftAt = -hours * 3600;
        return other->record.dwPlayerID;
    };
    // The order of the arguments matters: `from` is the one who asked. With `isMutual` false, the
    // request still waits for the answer of `to`.
    const auto friendship = [&](uint32_t from, uint32_t to, bool isMutual) {
        sharedState.friendships.push_back({.players = {from, to}, .isMutual = isMutual, .since = service.now()});
    };
    const uint32_t mei = meet("Mei", eCLASS::CLASS_2, 28, 0.2);
    friendship(own, mei, true);
    friendship(meet("Old Gao", eCLASS::CLASS_3, 28, 30), own, true);
    friendship(meet("Whispering Willow", eCLASS::CLASS_4, 41, 5), own, true);
    friendship(meet("Qing", eCLASS::CLASS_5, 17, 1), own, false);
    friendship(meet("風鈴", eCLASS::CLASS_1, 33, 400), own, false);
    friendship(own, meet("Xun", eCLASS::CLASS_5, 24, 3), false);
    for (const auto& [name, wclass] : {std::pair("Feng", eCLASS::CLASS_4), {"Little Tiger", eCLASS::CLASS_3}})
        meet(name, wclass, 30, 2);
    constexpr int32_t heart = 5;
    player.sendMail({.itemid = heart, .count = 1, .nickname = "Mei", .senderid = mei});
    // Oldest first, as `defeats` is kept in order of time. They are added directly because
    // defeated() would give them the present time.
    for (const auto& [name, hours] : {std::pair("Iron Fan", 50), {"Black Heron", 4}, {"Iron Fan", 1}}) {
        sharedState.defeats.push_back({.killer = meet(name, eCLASS::CLASS_1, 46, hours),
                                       .victim = own,
                                       .time = service.now() - TimeSpan::hours(hours)});
    }
}
} // namespace server
