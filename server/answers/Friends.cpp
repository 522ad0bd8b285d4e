// Whom a player knows.

#include "server/Friends.h"
#include "engine/Time.h"
#include "features/social/FriendData.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Friends.h"
#include "server/Answer.h"

using namespace server;

namespace
{
// Counts from the last gift, not from midnight: after one at 18:00, the next is possible at 18:00
// on the following day.
constexpr TimeSpan betweenGifts = TimeSpan::days(1);

Player& whoAsks(GameService& service, const Json& request)
{
    Player* const player = service.player(static_cast<uint32_t>(request["playerid"].toInt()));
    if (!player) throw Refusal{ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER};
    return *player;
}

/// The player's place in it: 0 if he has asked, 2 if he has no part in it.
size_t placeIn(const Friendship& friendship, const Player& player)
{
    // The search ends at 2 for a stranger: with players 1001 and 1002, player 1002 gets 1 and
    // player 1003 gets 2. Places 0 and 1 also select the player's own entry in lastGifts.
    return static_cast<size_t>(std::ranges::find(friendship.players, player.record.dwPlayerID) -
                               friendship.players.begin());
}

/// Null when there is none.
Friendship* between(const Player& player, const Player& other)
{
    for (Friendship& friendship : player.service.friendships)
        if (placeIn(friendship, player) + placeIn(friendship, other) == 1) return &friendship;
    return nullptr;
}

bool hasRoom(const Player& player)
{
    // Open requests do not use up room, whichever side has asked.
    return std::ranges::count_if(player.service.friendships, [&](const Friendship& friendship) {
               return friendship.isMutual && placeIn(friendship, player) < 2;
           }) < Define::MAX_FRIEND;
}

void demandRoom(const Player& player, const Player& other)
{
    if (!hasRoom(player)) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_FULL_ME};
    if (!hasRoom(other)) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_FULL_FRIEND};
}

void agree(Friendship& friendship, const Player& player, const Player& other)
{
    // Checked again here, since either list can have filled up after the request. It comes first,
    // so that a refusal leaves the request as it was.
    demandRoom(player, other);
    friendship.isMutual = true;
    friendship.since = player.service.now();
}

/// Does it for each whom the request names: {1001,1002}. It is only refused when it works for none of them.
template <class Do> void forEachNamed(GameService& service, const Json& request, Do act)
{
    Player& player = whoAsks(service, request);
    const std::string ids = request["friendids"].toText();
    // Stays a failure until one call succeeds, so a list without any number is refused too.
    int32_t result = ErrorCode::ERROR_CONDITION;
    // Each run of digits is a number, and anything else separates them. At the end of the text,
    // both searches give npos, which ends the loop.
    for (size_t start = ids.find_first_of("0123456789"); start != std::string::npos;) {
        const size_t end = ids.find_first_not_of("0123456789", start);
        Player* const other = service.player(static_cast<uint32_t>(std::strtoul(ids.c_str() + start, nullptr, 10)));
        try {
            demand(other && other != &player);
            act(player, *other);
            result = 1;
        } catch (const Refusal& refusal) {
            // A later refusal replaces an earlier one, but never a success: if one friend's list
            // is full and the next request works, the whole counts as done.
            if (result != 1) result = refusal.code;
        }
        start = ids.find_first_of("0123456789", end);
    }
    if (result != 1) throw Refusal{result};
}

FriendData describe(const Friendship& friendship, const Player& player)
{
    const GameService& service = player.service;
    // The player must have a part in the friendship: place 2 would give no valid index for the
    // other one below.
    const size_t place = placeIn(friendship, player);
    const Player& other = *service.player(friendship.players[1 - place]);
    FriendData row;
    row.playerid = other.record.dwPlayerID;
    row.nickname = other.record.szNickName.str();
    row.gender = static_cast<uint8_t>(+other.record.eGender);
    row.wclass = static_cast<uint8_t>(+other.record.eClass);
    row.level = other.record.nPoint[+ePOINT::LEVEL];
    row.online = other.visitor ? 1 : 0;
    // Someone online was last seen now. For others, the real seconds since they left are taken off
    // the service's time: left at 100 and now 160 means one minute ago.
    row.lasttime = service.now() - TimeSpan::seconds(other.visitor ? 0 : Time::real() - other.leftAt);
    // The state describes the other player: if this one has the first place and so did the asking,
    // the other was asked.
    row.state = friendship.isMutual ? FriendData::isFriend : place == 0 ? FriendData::wasAsked : FriendData::hasAsked;
    row.registtime = friendship.since;
    row.gifttime = friendship.lastGifts[place];
    // Looks at the gifts this player has given, not those received, and uses the same limit as the
    // gift request below.
    row.gift = friendship.isMutual && row.gifttime + betweenGifts <= service.now() ? 1 : 0;
    // If this friend has sent several gifts, the last one in the list counts.
    for (const MailData& mail : player.mails)
        if (mail.isGift() && mail.senderid == row.playerid) row.mailid = mail.mailid;
    return row;
}
} // namespace

// ---- Friends, and who wants to be one

WEB_ANSWER(loadfriend)
{
    const Player& player = whoAsks(service, request);
    Json friends = Json::array();
    for (const Friendship& friendship : service.friendships)
        if (placeIn(friendship, player) < 2) friends.add(toJson(describe(friendship, player)));
    reply.set("friends", friends);
}

WEB_ANSWER(invitefriends)
{
    forEachNamed(service, request, [&](const Player& player, const Player& other) {
        Friendship* const friendship = between(player, other);
        if (friendship && friendship->isMutual) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_ALREADY};
        // Two players who ask each other become friends at once, without a separate consent.
        if (friendship && placeIn(*friendship, player) == 1) return agree(*friendship, player, other);
        demandRoom(player, other);
        // Asking again while the own request is open adds no second entry. The asker has to come
        // first, as the place tells who asked.
        if (!friendship)
            service.friendships.push_back(
                {.players = {player.record.dwPlayerID, other.record.dwPlayerID}, .since = service.now()});
    });
}

WEB_ANSWER(allowfriends)
{
    forEachNamed(service, request, [](const Player& player, const Player& other) {
        Friendship* const friendship = between(player, other);
        // Whoever asked cannot accept the own request: only the second place can. Accepting again
        // once they are friends changes nothing.
        if (!friendship || placeIn(*friendship, player) == 0) throw Refusal{ErrorCode::ERROR_FRIEND_INVITE_NOT_EXIST};
        if (!friendship->isMutual) agree(*friendship, player, other);
    });
}

/// Friends, and whoever has asked or was asked.
WEB_ANSWER(kickoutfriends)
{
    forEachNamed(service, request, [&](const Player& player, const Player& other) {
        // The capture finds the friendship once, before anything moves, and the entry is then
        // recognized by its address. Without a friendship, the null pointer matches no entry, and
        // the request still succeeds.
        std::erase_if(service.friendships,
                      [&, friendship = between(player, other)](const Friendship& each) { return &each == friendship; });
    });
}

WEB_ANSWER(checkfriend)
{
    const Player& player = whoAsks(service, request);
    reply.set("returncode", std::ranges::count_if(service.friendships, [&](const Friendship& friendship) {
                  // The second place is the one who was asked, so this counts requests that await
                  // the player's answer, not those he has sent.
                  return !friendship.isMutual && placeIn(friendship, player) == 1;
              }));
}

// ---- Gifts, once a day

WEB_ANSWER(checkfriendmail)
{
    reply.set("returncode", std::ranges::count(whoAsks(service, request).mails, true, &MailData::isGift));
}

ANSWER(_PACKET_REQUEST_FRIEND_GIFT, _PACKET_RESPONSE_FRIEND_GIFT)
{
    Player* const other = player.service.player(request.dwFriendID);
    Friendship* const friendship = other ? between(player, *other) : nullptr;
    demand(friendship && friendship->isMutual);
    // A reference, so that setting it below changes the friendship itself. Each side has its own
    // time: both can give on the same day.
    DateTime& last = friendship->lastGifts[placeIn(*friendship, player)];
    demand(last + betweenGifts <= player.service.now());
    constexpr int32_t friendshipPoints = 5; // an item
    other->sendMail({.itemid = friendshipPoints,
                     .count = 1,
                     .nickname = player.record.szNickName.str(),
                     .senderid = player.record.dwPlayerID});
    // Set only after the mail has been sent, so that a failure there does not use up the day's
    // gift.
    last = player.service.now();
    reply.dwFriendID = request.dwFriendID;
    // The giver earns 2 points, and the reply carries the new total: 10 becomes 12.
    reply.nSocialPoint = player.point(ePOINT::SOCIALPOINT) += 2;
}

// ---- Enemies of the guild

WEB_ANSWER(munpawantedplayers) { reply.set("returncode", Json::object({{"players", Json::array()}})); }
