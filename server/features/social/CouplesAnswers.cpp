// Couples: search, proposals, messages, hearts, separation.

#include "engine/Random.h"
#include "engine/Utf8.h"
#include "features/social/CoupleData.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Items.h"
#include "player/Dates.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/Names.h"
#include "server/features/social/Couples.h"
#include "server/net/Answer.h"
#include "server/player/Periods.h"
#include "server/SharedState.h"
#include "server/world/Channels.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"

#include <ranges>

using namespace server;

namespace
{
// Waiting times between two hearts to the partner, and between two changes of the message.
constexpr TimeSpan betweenHearts = TimeSpan::days(1), betweenMessages = TimeSpan::minutes(10);

/// Returns `last` if less than `between` has passed since then, else an empty date.
DateTime unlessOver(const GameService& service, DateTime last, TimeSpan between)
{
    // For a message from 12:00 and ten minutes of waiting, this returns 12:00 at 12:05 and an
    // empty date at 12:15. Callers therefore read an empty date as permission.
    return goesOn(service.now(), last + between, between) ? last : DateTime();
}

/// Returns the time of the last received heart if it is too early for another one, else an empty date.
DateTime lastHeart(const GameService& service, const Bond::Half& loved)
{
    // Hearts are appended as they arrive, so the last one is the latest. The check for an empty
    // list is needed because back() must not be called on one.
    return loved.hearts.empty() ? DateTime() : unlessOver(service, loved.hearts.back(), betweenHearts);
}

/// Whether `half` agrees to a separation. After a request by `other`, long absence or three days of waiting also count as
/// agreement.
bool agrees(const GameService& service, const Bond::Half& half, const Bond::Half& other)
{
    constexpr TimeSpan longest = TimeSpan::days(3);
    // Settles two cases: `half` has asked for the separation itself, which is agreement, or
    // neither has asked, which is not. Absence and waiting matter only once `other` has made a
    // request.
    if (half.wantsToPart || !other.wantsToPart) return half.wantsToPart;
    return staysAway(service, *service.character(half.player)) ||
           !goesOn(service.now(), other.hasWanted + longest, longest);
}

/// Returns the player's partner. Throws Refusal if `named` is another player.
Player& partnerOf(Player& player, uint32_t named)
{
    // A player without a partner is refused as well, by halvesOf() and with the same error code.
    if (halvesOf(player).other.player != named) throw Refusal{ErrorCode::ERROR_INVALID_COUPLE};
    return *player.service.player(named);
}

// The direction counts: a proposal from A to B is not one from B to A.
bool isProposal(const Proposal& proposal, const Player& from, const Player& to)
{
    return proposal.from == from.record.dwPlayerID && proposal.to == to.record.dwPlayerID;
}

/// Calls `act` with the requesting player and each other player in the request's list. Ignores entries after the first
/// MAX_FRIEND.
template <class Do> void forEachPartner(GameService& service, const Json& request, Do act)
{
    Player& player = playerOf(service, request);
    // Unknown IDs and the player's own are skipped, but they still use up places in the limited
    // list.
    for (const Json& id : request["couples"].items() | std::views::take(Define::MAX_FRIEND))
        if (Player* const other = service.player(static_cast<uint32_t>(id.toInt())); other && other != &player)
            act(player, *other);
}

// The pointers must not be null. Callers that build the list from proposals rely on
// Couples::removeDeletedPlayers() having dropped those of deleted players.
Json list(const GameService& service, std::span<const Character* const> characters)
{
    Json rows = Json::array();
    for (const Character* other : characters)
        rows.add(toJson(Couple::CoupleData{.playerid = other->id,
                                           .nickname = other->name.str(),
                                           .gender = other->gender,
                                           .wclass = other->wclass,
                                           .level = other->level,
                                           .faction = other->faction,
                                           .lasttime = lastSeen(service, *other)}));
    return rows;
}

/// Returns up to `most` random players who match `condition` and have no partner.
template <class Condition> Json singles(const Player& player, size_t most, Condition condition)
{
    auto found = others(player, [&](const Character& other) {
        return other.isPerson && !couplesOf(player).of(other.id) && condition(other);
    });
    // Shuffles the whole result before cutting it, so that each match has the same chance to be
    // shown. The cut is limited to the number found, since first() must not exceed the size of the
    // span.
    std::ranges::shuffle(found, Random::engine());
    return list(player.service, std::span(found).first(std::min(found.size(), most)));
}

// Item that is attached to the mails about a separation.
constexpr int32_t tea = 10001;
} // namespace

// ---- Data

WEB_ANSWER(coupleinfo)
{
    const Player& player = playerOf(service, request);
    Json partners = Json::array();
    if (const Bond* const bond = couplesOf(player).of(player))
        for (size_t i = 0; i < bond->halves.size(); ++i) {
            const Bond::Half& half = bond->halves[i];
            const Character& each = *service.character(half.player);
            // The index of the partner's half: 1 for 0, and 0 for 1.
            const Bond::Half& other = bond->halves[1 - i];
            const bool isOwn = each.player == &player;
            // The player's own `breakup` is the plain wish, while the partner's also becomes true
            // through absence or after three days. Hearts are stored with their receiver, so the
            // time of the last heart that this half gave comes from the other half. Both times are
            // empty once the waiting is over, and the message is empty if its writer cannot reach
            // the player.
            partners.add(
                toJson(Couple::CoupleInfo{.playerid = half.player,
                                          .nickname = each.name.str(),
                                          .level = each.level,
                                          .wclass = each.wclass,
                                          .faction = each.faction,
                                          .lasttime = lastSeen(service, each),
                                          .breakup = isOwn ? half.wantsToPart : agrees(service, half, other),
                                          .registtime = bond->since,
                                          .gifttime = lastHeart(service, other),
                                          .message = reaches(each, player) ? half.message : "",
                                          .messagetime = unlessOver(service, half.messageTime, betweenMessages),
                                          .couplepoint = half.points}));
        }
    reply.set("couples", partners);
}

// ---- Search and proposals

WEB_ANSWER(randomcouple)
{
    constexpr size_t suggestions = 20;
    const Player& player = playerOf(service, request);
    reply.set("couples", singles(player, suggestions, [&, own = player.record.dwPlayerID](const Character& other) {
                  // Leaves out players with an open proposal in either direction, since they
                  // already appear in the lists of sent or received proposals.
                  return std::ranges::none_of(couplesOf(player).proposals, [&](const Proposal& proposal) {
                      return (proposal.from == own && proposal.to == other.id) ||
                             (proposal.from == other.id && proposal.to == own);
                  });
              }));
}

/// Finds players by part of the name. Omits players who have a partner.
WEB_ANSWER(findcouple)
{
    constexpr size_t most = 50;
    // Both sides are compared in lower case. An empty search text is found in each name, so it
    // yields up to 50 random players without a partner.
    const std::string name = lowerCase(trimmed(request["nickname"].toText()));
    reply.set("couples", singles(playerOf(service, request), most, [&](const Character& other) {
                  return lowerCase(other.name.view()).find(name) != std::string::npos;
              }));
}

WEB_ANSWER(sendcouple)
{
    const Player& player = playerOf(service, request);
    std::vector<const Character*> asked;
    // Keeps the order in which the proposals are stored, with newer ones last.
    for (const Proposal& proposal : couplesOf(player).proposals)
        if (proposal.from == player.record.dwPlayerID) asked.push_back(service.character(proposal.to));
    reply.set("couples", list(service, asked));
}

WEB_ANSWER(recvcouple)
{
    const Player& player = playerOf(service, request);
    std::vector<const Character*> asking;
    for (const Proposal& proposal : couplesOf(player).proposals)
        if (proposal.to == player.record.dwPlayerID) asking.push_back(service.character(proposal.from));
    reply.set("couples", list(service, asking));
}

/// Sends proposals. Skips players who have a partner by now, or do not accept requests from this player.
WEB_ANSWER(invitecouples)
{
    Couples& couples = service.sharedState->couples;
    // Refuses the whole request, whereas a problem with a single invited player below just skips
    // that player.
    if (couples.of(playerOf(service, request))) throw Refusal{ErrorCode::ERROR_COUPLE_INVITE_ALREADY_COUPLE};
    forEachPartner(service, request, [&](const Player& player, Player& other) {
        const auto isKnown = [&](const Proposal& proposal) { return isProposal(proposal, player, other); };
        // Looks for a proposal in the same direction only, so two players can propose to each
        // other.
        if (couples.of(other) || std::ranges::any_of(couples.proposals, isKnown)) return;
        try {
            // Comes before the proposal is stored: if the guard throws, nothing is added or
            // announced, and the loop goes on with the next player.
            service.sharedState->invitationGuard.ask(player, other);
            couples.proposals.push_back({player.record.dwPlayerID, other.record.dwPlayerID});
            notifyOfRequest(player, other);
            // Limits the open proposals of this player; those of others do not count. Proposals
            // that drop out are reported to the guard, just as cancelled ones are.
            keepLast(
                Define::MAX_FRIEND_REQUEST, couples.proposals,
                [&](const Proposal& each) { return each.from == player.record.dwPlayerID; },
                [&](const Proposal& each) {
                    service.sharedState->invitationGuard.refuse(player.record.dwPlayerID, each.to);
                });
        } catch (const Refusal&) { // skipped without notice
        }
    });
}

WEB_ANSWER(cancelcouples)
{
    forEachPartner(service, request, [&](const Player& player, const Player& other) {
        const auto isHis = [&](const Proposal& proposal) { return isProposal(proposal, player, other); };
        // The guard is told only if a proposal was really removed, so cancelling an unknown one
        // has no effect.
        if (std::erase_if(couplesOf(player).proposals, isHis))
            service.sharedState->invitationGuard.refuse(player, other);
    });
}

WEB_ANSWER(rejectcouples)
{
    forEachPartner(service, request, [&](const Player& player, Player& other) {
        // The arguments are swapped compared with cancelling: here the other player is the one who
        // proposed.
        const auto isHis = [&](const Proposal& proposal) { return isProposal(proposal, other, player); };
        if (!std::erase_if(couplesOf(player).proposals, isHis)) return;
        service.sharedState->invitationGuard.refuse(other, player);
        other.send(_PACKET_SEND_COUPLE_BREAKUP{}); // shown as a rejection
    });
}

ANSWER(_PACKET_REQUEST_COUPLE_ALLOW, _PACKET_RESPONSE_COUPLE_ALLOW)
{
    Couples& couples = couplesOf(player);
    Player* const other = player.service.player(request.dwPlayerID[1]);
    // The null check must stay first, because the search dereferences `other`.
    if (!other || std::ranges::none_of(couples.proposals,
                                       [&](const Proposal& proposal) { return isProposal(proposal, *other, player); }))
        throw Refusal{ErrorCode::ERROR_COUPLE_INVITE_NOT_EXIST};
    // makeCouple() does not check this itself, and lookups return just the first bond of a player.
    if (couples.of(player) || couples.of(*other)) throw Refusal{ErrorCode::ERROR_COUPLE_INVITE_ALREADY_COUPLE};
    constexpr double aDay = 24 * 3600;
    constexpr int32_t mostAtOnce = 3;
    // Each player can marry three times in quick succession and then regains one wedding a day.
    const auto mayMarry = [](Player& each) { return each.weddingLimiter.allow(aDay, mostAtOnce); };
    // If the player passes the limit but the partner does not, the player's attempt would still
    // count. Restoring the copy undoes that. If the player fails, the partner's limiter is not
    // asked at all.
    const RateLimiter before = player.weddingLimiter;
    if (!mayMarry(player) || !mayMarry(*other)) { // weddings give presents
        player.weddingLimiter = before;
        throw Refusal{ErrorCode::ERROR_NEED_TIME};
    }
    // Must come before the ability updates below, which depend on the new bond.
    makeCouple(player, *other);
    for (const auto& [each, partner] : {std::pair(&player, other), {other, &player}}) {
        constexpr int32_t title = 60021;
        each->sendMail({.itemid = Couples::ring,
                        .count = 1,
                        .titleid = title,
                        .nickname = partner->record.szNickName.str(),
                        .senderid = partner->record.dwPlayerID});
        each->broadcastAbilityUpdate(true);
    }
    // Goes to the player who proposed. The accepting player learns the result from the reply.
    other->send(_PACKET_SEND_COUPLE_ALLOW{});
}

// ---- Messages and hearts

/// Sets the message for the partner, truncated to 100 characters. Throws Refusal within ten minutes of the last message, unless
/// the request repeats that message, as after a lost reply.
WEB_ANSWER(couplemassage)
{
    constexpr size_t longest = 100;
    Bond::Half& own = halvesOf(playerOf(service, request)).own;
    // Cuts characters instead of bytes, so a character that takes several bytes in UTF-8 is not
    // split.
    const std::string message = readable(toUtf8(toCharacters(request["message"].toText()).substr(0, longest)));
    const bool isDue = unlessOver(service, own.messageTime, betweenMessages) == DateTime();
    // Compares the text after truncation and filtering, which is the form that was stored.
    // Otherwise a repeated long message would look like a new one.
    demand(isDue || message == own.message);
    own.message = message;
    // A repetition does not prolong the waiting. A message from 12:00 that is sent again at 12:04
    // keeps the time 12:00, and a new one is possible after 12:10.
    if (isDue) own.messageTime = service.now();
    reply.set("message", own.message);
    reply.set("messagetime", toJson(own.messageTime));
}

/// Returns the hearts that a player has received from the partner this year. Omits earlier ones, since clients show dates
/// without the year. The list is empty unless the request comes from one of the two.
WEB_ANSWER(couplehearlist, RequestAccess::PlayingForOthers)
{
    const Player& player = playerOf(service, request);
    Json hearts = Json::array();
    const Bond* const bond = couplesOf(player).of(player);
    // Compares accounts, not characters, so either partner can ask about either of the two while
    // logged in with their account.
    const auto asks = [&](const Bond::Half& half) {
        return service.character(half.player)->account == service.accounts->authenticated(call);
    };
    if (bond && std::ranges::any_of(bond->halves, asks))
        for (const DateTime time : halvesOf(player).own.hearts)
            if (time.year() == service.now().year())
                hearts.add(
                    toJson(Couple::HeartInfo{.playerid = player.record.dwPlayerID, .recvtime = time, .heartcount = 1}));
    reply.set("heart", hearts);
}

ANSWER(_PACKET_REQUEST_COUPLE_HEART, _PACKET_RESPONSE_COUPLE_HEART)
{
    Player& partner = partnerOf(player, request.dwCoupleID);
    // The heart and its points belong to the receiver, so the partner's half changes and not the
    // player's.
    Bond::Half& loved = halvesOf(player).other;
    const DateTime now = player.service.now();
    if (lastHeart(player.service, loved) != DateTime()) throw Refusal{ErrorCode::ERROR_NEED_TIME};
    loved.hearts.push_back(now);
    loved.points += Couples::pointsOfHeart;
    // A later request to separate counts as new again and restarts the three days.
    halvesOf(player).own.wantsToPart = false; // withdraws a separation
    // Only the partner has gained points, and points decide the level of the couple skill.
    partner.broadcastAbilityUpdate(true);
    _DATETIME date;
    SetDateTime(date, now);
    reply.nDate = date.nDate;
    reply.nTime = date.nTime;
    reply.nPoint = loved.points;
}

/// Teleports the player to the partner. Throws Refusal if that is not possible, for example from a dungeon.
ANSWER(_PACKET_REQUEST_COUPLE_TELEPORT, _PACKET_RESPONSE_COUPLE_TELEPORT)
{
    const Player& partner = partnerOf(player, request.dwCoupleID);
    if (!partner.connection) throw Refusal{ErrorCode::ERROR_OFFLINE_PLAYER};
    const _POS place = partner.record.Pos;
    // Must be determined before changeZone(), after which the player's zone may already be the
    // partner's.
    const bool stays = place.nZone == player.record.Pos.nZone;
    if (!reaches(player, partner) || !player.isAlive() || player.isInDungeon() || partner.isInDungeon())
        throw Refusal{ErrorCode::ERROR_DONT_TELEPORT_AREA};
    if (!stays) player.changeZone(place.nZone);
    // In another channel, switchChannel() receives the destination. In the same channel the
    // position is set here, and the zone is told of the jump only if the player did not just enter
    // it through changeZone().
    if (player.channel != partner.channel) {
        switchChannel(player, partner.channel, place);
    } else {
        player.record.Pos = place;
        if (stays) player.zone().jumped(player);
    }
    // Informs the party after the move, so that it learns the new place.
    if (const Party* const party = player.service.parties->of(player)) player.service.parties->tell(*party);
    reply.Pos = place;
}

// ---- Separation

WEB_ANSWER(couplebreak)
{
    constexpr int32_t bothWantIt = 2, iWantToPart = 60023;
    const Player& player = playerOf(service, request);
    const auto [own, other] = halvesOf(player);
    Player& partner = *service.player(other.player);
    // std::exchange returns the earlier wish. A repeated request therefore neither restarts the
    // three days nor sends a second mail.
    const bool isNews = !std::exchange(own.wantsToPart, true);
    if (isNews) own.hasWanted = service.now();
    // Evaluated after the player's wish is set, since agrees() considers absence and waiting only
    // then. The couple still exists at this point; the breakup request below ends it.
    if (agrees(service, other, own)) return reply.set("returncode", bothWantIt);
    if (isNews)
        partner.sendMail({.itemid = tea,
                          .count = 1,
                          .titleid = iWantToPart,
                          .nickname = player.record.szNickName.str(),
                          .senderid = player.record.dwPlayerID});
}

ANSWER(_PACKET_REQUEST_COUPLE_BREAKUP, _PACKET_RESPONSE_COUPLE_BREAKUP)
{
    constexpr int32_t weHaveParted = 60027;
    Player& partner = partnerOf(player, request.dwPlayerID[1]);
    const auto [own, other] = halvesOf(player);
    // Either partner can finish the separation. If the partner has asked for it, the player needs
    // no request of their own.
    if (!agrees(player.service, other, own)) throw Refusal{ErrorCode::ERROR_COUPLE_STAYS};
    // The bond's address is looked up once, before anything is erased. Afterwards `own` and
    // `other` must not be used, as they refer into the vector that has changed.
    std::erase_if(couplesOf(player).bonds,
                  [bond = couplesOf(player).of(player)](const Bond& each) { return &each == bond; });
    // Follows the removal, so that the couple's abilities are gone from the result. The partner
    // gets the same update and also a packet, while the player has the reply.
    player.broadcastAbilityUpdate(true);
    tellBreakup(partner);
    partner.sendMail({.itemid = tea,
                      .count = 1,
                      .titleid = weHaveParted,
                      .nickname = player.record.szNickName.str(),
                      .senderid = player.record.dwPlayerID});
}
