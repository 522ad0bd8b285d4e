// Friends, gifts, and enemies.

#include "engine/Random.h"
#include "engine/Utf8.h"
#include "features/social/FriendData.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Player.h"
#include "server/accounts/Names.h"
#include "server/features/guild/Guilds.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"

#include <map>
#include <ranges>

using namespace server;

namespace
{
/// Returns the player's index in the friendship: 0 for the sender of the friend request, 1 for the receiver, 2 for any other
/// player.
size_t placeIn(const Friendship& friendship, uint32_t player)
{
    return static_cast<size_t>(std::ranges::find(friendship.players, player) - friendship.players.begin());
}
size_t placeIn(const Friendship& friendship, const Player& player)
{
    return placeIn(friendship, player.record.dwPlayerID);
}

/// Returns the friendship or friend request between two players, or null.
Friendship* between(const Player& player, uint32_t other)
{
    for (Friendship& friendship : player.service.sharedState->friendships)
        if (placeIn(friendship, player) + placeIn(friendship, other) == 1) return &friendship;
    return nullptr;
}
Friendship* between(const Player& player, const Player& other) { return between(player, other.record.dwPlayerID); }

/// Returns today's date if the player has already sent `other` a daily gift (a heart) today, otherwise an empty date.
DateTime lastHeart(const Player& player, uint32_t other)
{
    auto& hearts = player.service.sharedState->hearts;
    const DateTime today = player.service.now().date();
    std::erase_if(hearts, [&](const Heart& heart) { return heart.time.date() != today; });
    const auto last = std::ranges::find_if(
        hearts, [&](const Heart& heart) { return heart.from == player.record.dwPlayerID && heart.to == other; });
    return last == hearts.end() ? DateTime() : today;
}

/// Whether the player can have one more friend. NPCs have no limit.
bool hasRoom(const Player& player)
{
    return !isPerson(player) ||
           std::ranges::count_if(player.service.sharedState->friendships, [&](const Friendship& friendship) {
               return friendship.isMutual && placeIn(friendship, player) < 2;
           }) < Define::MAX_FRIEND;
}

void demandRoom(const Player& player, const Player& other)
{
    if (!hasRoom(player)) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_FULL_ME};
    if (!hasRoom(other)) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_FULL_FRIEND};
}

/// Accepts the friend request of `other`, and notifies that player.
void agree(Friendship& friendship, const Player& player, Player& other)
{
    demandRoom(player, other);
    friendship.isMutual = true;
    friendship.since = player.service.now();
    notifyOfRequest(player, other);
}

/// Calls `act` for the other players in the request's "friendids", such as {1001,1002}. Reads at most MAX_FRIEND ids. Throws
/// Refusal unless `act` succeeds for at least one player.
template <class Do> void forEachNamed(GameService& service, const Json& request, Do act)
{
    Player& player = playerOf(service, request);
    const std::string ids = request["friendids"].toText();
    int32_t result = ErrorCode::ERROR_CONDITION;
    size_t start = ids.find_first_of("0123456789");
    for (int32_t count = 0; start != std::string::npos && count < Define::MAX_FRIEND; ++count) {
        const size_t end = ids.find_first_not_of("0123456789", start);
        try {
            Player* const other = service.player(static_cast<uint32_t>(std::strtoul(ids.c_str() + start, nullptr, 10)));
            if (!other) throw Refusal{ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER};
            demand(other != &player);
            act(player, *other);
            result = 1;
        } catch (const Refusal& refusal) {
            if (result != 1) result = refusal.code;
        }
        start = ids.find_first_of("0123456789", end);
    }
    if (result != 1) throw Refusal{result};
}

/// Returns a character's row for a list, such as the list of friends or of enemies. Does not set `state`, the relationship.
template <class Row = FriendData> Row describe(const GameService& service, const Character& other)
{
    Row row;
    row.playerid = other.id;
    row.nickname = other.name.str();
    row.gender = static_cast<uint8_t>(+other.gender);
    row.wclass = static_cast<uint8_t>(+other.wclass);
    row.level = other.level;
    row.online = other.isOnline() ? 1 : 0;
    if (other.isPerson) row.lasttime = lastSeen(service, other);
    return row;
}

FriendData describe(const Friendship& friendship, const Player& player)
{
    const GameService& service = player.service;
    const size_t place = placeIn(friendship, player);
    FriendData row = describe(service, *service.character(friendship.players[1 - place]));
    row.state = friendship.isMutual ? FriendData::isFriend : place == 0 ? FriendData::wasAsked : FriendData::hasAsked;
    row.registtime = friendship.since;
    row.gifttime = lastHeart(player, row.playerid);
    row.gift = friendship.isMutual && row.gifttime == DateTime() ? 1 : 0;
    for (const MailData& mail : player.mails)
        if (mail.isGift() && mail.senderid == row.playerid) row.mailid = mail.mailid;
    return row;
}

/// Returns the first `most` characters as list rows.
Json list(const GameService& service, std::span<const Character* const> characters, size_t most)
{
    Json rows = Json::array();
    for (const Character* other : characters.first(std::min(characters.size(), most)))
        rows.add(toJson(describe(service, *other)));
    return rows;
}
} // namespace

// ---- Friends and friend requests

WEB_ANSWER(loadfriend)
{
    const Player& player = playerOf(service, request);
    Json friends = Json::array();
    for (const Friendship& friendship : service.sharedState->friendships)
        if (placeIn(friendship, player) < 2) friends.add(toJson(describe(friendship, player)));
    reply.set("friends", friends);
}

WEB_ANSWER(invitefriends)
{
    forEachNamed(service, request, [&](const Player& player, Player& other) {
        demand(isPerson(other));
        Friendship* const friendship = between(player, other);
        if (friendship && friendship->isMutual) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_ALREADY};
        if (friendship && placeIn(*friendship, player) == 1) return agree(*friendship, player, other);
        demandRoom(player, other);
        demandReach(player, other);
        if (friendship) return;
        service.sharedState->invitationGuard.ask(player, other);
        service.sharedState->friendships.push_back(
            {.players = {player.record.dwPlayerID, other.record.dwPlayerID}, .since = service.now()});
        keepLast(
            Define::MAX_FRIEND_REQUEST, service.sharedState->friendships,
            [&](const Friendship& each) { return !each.isMutual && placeIn(each, player) == 0; },
            [&](const Friendship& each) {
                service.sharedState->invitationGuard.refuse(player.record.dwPlayerID, each.players[1]);
            });
        notifyOfRequest(player, other);
    });
}

WEB_ANSWER(allowfriends)
{
    forEachNamed(service, request, [](const Player& player, Player& other) {
        Friendship* const friendship = between(player, other);
        if (!friendship || placeIn(*friendship, player) == 0) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_NOT_EXIST};
        if (!friendship->isMutual) agree(*friendship, player, other);
    });
}

/// Removes friends, and refuses or withdraws friend requests. Keeps a friendship if, according to "state", the client still
/// shows it as a friend request. Earlier clients do not send "state".
WEB_ANSWER(kickoutfriends)
{
    const bool areFriends = request["state"].toInt(FriendData::isFriend) == FriendData::isFriend;
    forEachNamed(service, request, [&](const Player& player, Player& other) {
        const Friendship* const friendship = between(player, other);
        if (friendship && friendship->isMutual && !areFriends) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_ALREADY};
        const bool isOpen = friendship && !friendship->isMutual, refuses = isOpen && placeIn(*friendship, player) == 1;
        std::erase_if(service.sharedState->friendships, [&](const Friendship& each) { return &each == friendship; });
        if (isOpen) service.sharedState->invitationGuard.refuse(refuses ? other : player, refuses ? player : other);
        if (refuses) notifyOfRequest(player, other);
    });
}

WEB_ANSWER(checkfriend)
{
    const Player& player = playerOf(service, request);
    reply.set("returncode", std::ranges::count_if(service.sharedState->friendships, [&](const Friendship& friendship) {
                  return !friendship.isMutual && placeIn(friendship, player) == 1;
              }));
}

// ---- Daily gifts

/// Returns the number of gifts in the player's mail that are from current friends.
WEB_ANSWER(checkfriendmail)
{
    const Player& player = playerOf(service, request);
    reply.set("returncode", std::ranges::count_if(player.mails, [&](const MailData& mail) {
                  const Friendship* const friendship = mail.isGift() ? between(player, mail.senderid) : nullptr;
                  return friendship && friendship->isMutual;
              }));
}

namespace
{
void sendHeart(Player& player, uint32_t friendID)
{
    Player* const other = player.service.player(friendID);
    const Friendship* const friendship = other ? between(player, *other) : nullptr;
    if (!friendship || !friendship->isMutual) throw Refusal{ErrorCode::ERROR_FRIEND_NO_MORE};
    if (lastHeart(player, friendID) != DateTime()) throw Refusal{ErrorCode::ERROR_NEED_TIME};
    constexpr int32_t friendshipPoints = 5; // item id
    const auto send = [](const Player& from, Player& to) {
        to.sendMail({.itemid = friendshipPoints,
                     .count = 1,
                     .nickname = from.record.szNickName.str(),
                     .senderid = from.record.dwPlayerID});
    };
    if (isPerson(*other))
        send(player, *other);
    else
        send(*other, player); // NPCs send one back, and keep no mail
    player.service.sharedState->hearts.push_back({player.record.dwPlayerID, friendID, player.service.now()});
    player.point(ePOINT::SOCIALPOINT) += 2;
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_SOCIALPOINT_SEND, 0);
}
} // namespace

ANSWER(_PACKET_REQUEST_FRIEND_GIFT, _PACKET_RESPONSE_FRIEND_GIFT)
{
    sendHeart(player, request.dwFriendID);
    reply.dwFriendID = request.dwFriendID;
    reply.nSocialPoint = player.point(ePOINT::SOCIALPOINT);
}

/// Sends the daily gift to each friend in the request who has not received it from the player today. Throws Refusal if there is
/// none.
ANSWER(_PACKET_REQUEST_FRIENDS_GIFT, _PACKET_RESPONSE_FRIENDS_GIFT)
{
    const int32_t before = player.point(ePOINT::SOCIALPOINT);
    for (const uint32_t friendID : request.dwFriendIDs) {
        try {
            if (friendID != 0) sendHeart(player, friendID);
        } catch (const Refusal&) {
        }
    }
    reply.nSocialPoint = player.point(ePOINT::SOCIALPOINT);
    if (reply.nSocialPoint == before) throw Refusal{ErrorCode::ERROR_NEED_TIME};
}

// ---- Suggestions and search

/// Suggests random players as friends, party members first.
WEB_ANSWER(randomfriend)
{
    constexpr size_t suggestions = 10;
    const Player& player = playerOf(service, request);
    auto strangers =
        others(player, [&](const Character& other) { return other.isPerson && !between(player, other.id); });
    std::ranges::shuffle(strangers, Random::engine());
    if (const Party* const party = service.parties->of(player))
        std::ranges::stable_partition(strangers, [&](const Character* other) {
            return other->player && service.parties->of(*other->player) == party;
        });
    reply.set("friends", list(service, strangers, suggestions));
}

/// Finds players by part of the name.
WEB_ANSWER(findfriend)
{
    constexpr size_t most = 50;
    const std::string name = lowerCase(trimmed(request["nickname"].toText()));
    const auto found = others(playerOf(service, request), [&](const Character& other) {
        return other.isPerson && lowerCase(other.name.view()).find(name) != std::string::npos;
    });
    reply.set("friends", list(service, found, most));
}

// ---- Enemies: players who have killed this one, until forgiven

namespace
{
/// Returns the latest defeat by each enemy, the most recent first.
std::vector<const Defeat*> enmitiesOf(const Player& player)
{
    std::vector<const Defeat*> enmities;
    for (const Defeat& defeat : player.service.sharedState->defeats | std::views::reverse)
        if (defeat.victim == player.record.dwPlayerID && !defeat.isForgiven &&
            std::ranges::find(enmities, defeat.killer, &Defeat::killer) == enmities.end())
            enmities.push_back(&defeat);
    return enmities;
}

/// Whether the enemy is on the guild's list of enemies at the player's request. The player's own list leaves such enemies out.
bool hasAskedForHunt(const Player& player, uint32_t enemy)
{
    const Guild* const guild = Guilds::of(player.service).find(player.record.MunpaData.dwMunpaID);
    if (!guild) return false;
    const auto wanted = std::ranges::find(guild->wanted, enemy, &Guild::Wanted::player);
    return wanted != guild->wanted.end() && std::ranges::count(wanted->askedBy, player.record.dwPlayerID) > 0;
}
} // namespace

WEB_ANSWER(enemys)
{
    const Player& player = playerOf(service, request);
    Json rows = Json::array();
    for (const Defeat* enmity : enmitiesOf(player)) {
        if (hasAskedForHunt(player, enmity->killer)) continue;
        const Character& enemy = *service.character(enmity->killer);
        auto row = describe<EnemyData>(service, enemy);
        row.registtime = enmity->time;
        row.munpaname = guildNameOf(service, enmity->killer);
        row.battlepoint = static_cast<int32_t>(enemy.power);
        rows.add(toJson(row));
    }
    reply.set("returncode", Json::object({{"enemys", rows}}));
}

/// Returns the guilds that the player's enemies belong to or have applied to.
WEB_ANSWER(enemymunpas)
{
    std::map<uint32_t, EnemyMunpaData> guilds;
    for (const Defeat* enmity : enmitiesOf(playerOf(service, request))) {
        const Guild* const guild = Guilds::of(service).ofPlayer(enmity->killer);
        if (!guild) continue;
        EnemyMunpaData& row = guilds[guild->id];
        row.playerid = enmity->killer;
        row.munpaid = static_cast<int32_t>(guild->id);
        row.registtime = enmity->time;
        row.munpaname = guild->name;
        row.mark = guild->mark;
        row.level = guild->level;
        ++row.count;
    }
    Json rows = Json::array();
    for (const auto& [id, row] : guilds) rows.add(toJson(row));
    reply.set("returncode", Json::object({{"munpas", rows}}));
}

/// Returns the player's recorded defeats by other players, the latest first.
WEB_ANSWER(enemylogs)
{
    const uint32_t own = playerOf(service, request).record.dwPlayerID;
    Json rows = Json::array();
    for (const Defeat& defeat : service.sharedState->defeats | std::views::reverse) {
        if (defeat.victim != own) continue;
        rows.add(toJson(LogData{.playerid = defeat.killer,
                                .nickname = service.character(defeat.killer)->name.str(),
                                .munpaname = guildNameOf(service, defeat.killer),
                                .registtime = defeat.time}));
    }
    reply.set("returncode", Json::object({{"log", rows}}));
}

ANSWER(_PACKET_REQUEST_UNREGIST_ENEMY, _PACKET_RESPONSE_UNREGIST_ENEMY)
{
    const uint32_t own = player.record.dwPlayerID;
    bool wasEnemy = false;
    for (Defeat& defeat : player.service.sharedState->defeats)
        if (defeat.victim == own && defeat.killer == request.dwEnemyID)
            wasEnemy = !std::exchange(defeat.isForgiven, true) || wasEnemy;
    if (!wasEnemy) throw Refusal{ErrorCode::ERROR_CHANGED};
    reply.dwEnemyID = request.dwEnemyID;
}
