// Parties.

#include "features/social/PartyHindrance.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Party.h"
#include "server/accounts/Names.h"
#include "server/features/guild/Guilds.h"
#include "server/net/Answer.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "server/world/Dungeon.h"
#include "server/world/Dungeons.h"
#include "server/world/Parties.h"
#include "server/world/PartyDungeons.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

using namespace server;

static constexpr int32_t hunt = 1; // field hunt, in place of a zone id

static Party& partyOf(Player& player) { return player.service.parties->ofMember(player); }
static Party& ledBy(Player& player) { return player.service.parties->ledBy(player); }

/// Whether the zone is in the open field, or a dungeon that each party has to itself.
static bool isFieldOrPartyDungeon(const _TABLE_ZONE& zone) { return !isDungeon(zone) || isForParties(zone.dwZoneType); }

/// Whether the zone can be the destination of a party.
static bool isGoal(const _TABLE_ZONE& zone)
{
    return isFieldOrPartyDungeon(zone) || zone.dwZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON ||
           zone.dwZoneType == eZONETYPE::ZONETYPE_SKULL_DUNGEON;
}

/// Throws Refusal if the zone cannot be a party's destination, or if it is a dungeon that the player may not enter.
static void checkGoal(Player& player, int32_t zone)
{
    if (zone == hunt) return;
    const _TABLE_ZONE* const row = zone ? &found(player.service.tables.mTableZone.Find(zone)) : nullptr;
    demand(!row || isGoal(*row));
    if (row && isDungeon(*row)) Dungeons(player).checkEntry(*row);
}

ANSWER(_PACKET_REQUEST_PARTY_CREATE, _PACKET_RESPONSE_PARTY_CREATE)
{
    Parties& parties = *player.service.parties;
    if (parties.of(player)) throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_PARTY};
    const _TABLE_ZONE* const zone = player.service.tables.mTableZone.Find(request.nZoneID);
    const int32_t goal = !zone || isFieldOrPartyDungeon(*zone) ? request.nZoneID : 0; // clients send the current zone
    checkGoal(player, goal);
    parties.create(player, goal);
    reply.PartyInfo = parties.describe(player);
}

/// Searches for a party for the player, or for more members of the player's party (matchmaking).
ANSWER(_PACKET_REQUEST_PARTY_AUTO_MATCH, _PACKET_RESPONSE_PARTY_AUTO_MATCH)
{
    checkGoal(player, request.nZoneID);
    player.service.parties->match(player, request.nZoneID);
    reply.nPartyID = request.nPartyID;
    reply.nZoneID = request.nZoneID;
}

/// Leaves the party, or stops the search for one. The leader can also remove members and withdraw invitations.
ANSWER(_PACKET_REQUEST_PARTY_EXIT, _PACKET_RESPONSE_PARTY_EXIT)
{
    Parties& parties = *player.service.parties;
    if (parties.stopLooking(player)) return;
    Party& party = partyOf(player);
    if (request.dwPlayerID == player.record.dwPlayerID) return parties.leave(player);
    if (parties.endInvitation(ledBy(player), request.dwPlayerID)) return;
    Player* const who = player.service.player(request.dwPlayerID);
    if (!who || parties.of(*who) != &party) throw Refusal{ErrorCode::ERROR_PARTY_MEMEBER_NULL};
    parties.sendAway(*who);
    who->send(_PACKET_SEND_PARTY_KICKOUT{});
}

// ---- Search

static _PARTY_PROFILE profileOf(const _PARTY& party)
{
    _PARTY_PROFILE profile{.nPartyID = party.nPartyID,
                           .szName = party.szName,
                           .dwLeaderID = party.dwLeaderID,
                           .nAutoJoin = party.nAutoJoin,
                           .nZoneID = party.nZoneID,
                           .nLevel = party.nLevel,
                           .nBattlePower = party.nBattlePower,
                           .nTargetID = party.nTargetID};
    std::ranges::transform(party.PartyMember, profile.PartyMemberProfile.begin(), [](const _PARTY_MEMBER& member) {
        const _CREATURE_PC& info = member.PCInfo;
        return _PARTY_MEMBER_PROFILE{.dwPlayerID = info.dwPlayerID,
                                     .szNickName = info.szName,
                                     .szMunpaName = info.szMunpaName,
                                     .eGender = info.eGender,
                                     .eClass = info.eClass,
                                     .eFaction = info.eFaction,
                                     .nLevel = info.nLevel,
                                     .nBattlePoint = static_cast<int32_t>(info.fAbility[+eABILITY::BATTLE_POWER]),
                                     .nZoneID = info.Move.nZone,
                                     .nChannelID = info.nChannelID,
                                     .eMemberState = member.eMemberState,
                                     .nOnline = member.nOnline};
    });
    return profile;
}

/// Returns open parties whose leader is in the requested zone, and whose conditions the player meets.
ANSWER(_PACKET_REQUEST_PARTY_FIND, _PACKET_RESPONSE_PARTY_FIND)
{
    const Parties& parties = *player.service.parties;
    auto place = reply.PartyProfile.begin();
    for (const Party& party : parties.all()) {
        const Player* const leader = player.service.player(party.leader());
        if (!leader || !leader->connection || leader->record.Pos.nZone != request.nZoneID) continue;
        if (place != reply.PartyProfile.end() && parties.takes(party, player))
            *place++ = profileOf(parties.describe(party));
    }
}

ANSWER(_PACKET_REQUEST_PARTY_JOIN, _PACKET_RESPONSE_PARTY_JOIN)
{
    Parties& parties = *player.service.parties;
    Party* const party = parties.find(request.nPartyID);
    if (!party) throw Refusal{ErrorCode::ERROR_PARTY_NOT_EXIST};
    if (!parties.isFree(player) || parties.of(player) == party) throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_PARTY};
    if (parties.isFull(*party)) throw Refusal{ErrorCode::ERROR_PARTY_FULL};
    if (!parties.takes(*party, player)) throw Refusal{ErrorCode::ERROR_CHANGED}; // changed by the leader
    parties.join(*party, player);
    reply.PartyInfo = parties.describe(*party);
}

/// Returns players who are online and can join a party. `nType` selects players in the same zone, friends or guild members.
ANSWER(_PACKET_REQUEST_PARTYMEMBER_FIND, _PACKET_RESPONSE_PARTYMEMBER_FIND)
{
    enum Type { Near, Friends, Guild };
    reply.nType = request.nType;
    const auto isMeant = [&](const Player& other) {
        switch (request.nType) {
        case Near: return other.record.Pos.nZone == player.record.Pos.nZone;
        case Friends: return player.service.sharedState->areFriends(player, other);
        case Guild: return areInOneGuild(player, other);
        default: return false;
        }
    };
    auto place = reply.PCInfo.begin();
    for (const Player* other : player.service.online())
        if (other != &player && place != reply.PCInfo.end() && isMeant(*other) &&
            player.service.parties->isFree(*other))
            *place++ = publicRecordOf(*other, false);
}

ANSWER(_PACKET_REQUEST_PARTY_INVITE, _PACKET_RESPONSE_PARTY_INVITE)
{
    Party& party = ledBy(player);
    Player* const guest = player.service.player(request.dwPlayerID);
    if (!guest) throw Refusal{ErrorCode::ERROR_PARTY_OFFLINE_PLAYER};
    player.service.parties->invite(party, *guest);
    reply.PartyInfo = player.service.parties->describe(party);
}

/// Accepts or declines a party invitation. A negative party id means that the invitation has ended without a choice by the
/// player.
ANSWER(_PACKET_REQUEST_PARTY_REPLY, _PACKET_RESPONSE_PARTY_REPLY)
{
    const auto joins = request.nPartyID < 0 ? std::nullopt : std::optional(request.nAllow != 0);
    player.service.parties->answer(player, std::abs(std::max(request.nPartyID, -INT32_MAX)), joins);
    if (joins == true) reply.PartyInfo = player.service.parties->describe(player);
}

// ---- Settings

ANSWER(_PACKET_REQUEST_PARTY_NAME, _PACKET_RESPONSE_PARTY_NAME)
{
    Party& party = ledBy(player);
    const std::string name = readable(request.szPartyName.view());
    if (name.empty()) throw Refusal{ErrorCode::ERROR_REGIST_MUNPA_BANNAME};
    party.name = name;
    player.service.parties->tell(party);
}

ANSWER(_PACKET_REQUEST_PARTY_AUTOJOIN, _PACKET_RESPONSE_PARTY_AUTOJOIN)
{
    Party& party = ledBy(player);
    party.isOpen = request.nAutoJoin == 1;
    player.service.parties->tell(party);
}

ANSWER(_PACKET_REQUEST_PARTY_CONDITION, _PACKET_RESPONSE_PARTY_CONDITION)
{
    Party& party = ledBy(player);
    reply.nPartyID = party.id;
    reply.nLevel = party.level = request.nLevel;
    reply.nBattlePower = party.power = request.nBattlePower;
    player.service.parties->tell(party);
}

ANSWER(_PACKET_REQUEST_PARTY_ZONE, _PACKET_RESPONSE_PARTY_ZONE)
{
    Party& party = ledBy(player);
    checkGoal(player, request.nZoneID);
    if (request.nZoneID == hunt) found(player.service.tables.mTableCreature.Find(request.nTargetID));
    reply.nPartyID = party.id;
    reply.nZoneID = party.zone = request.nZoneID;
    reply.nTargetID = party.target = request.nTargetID;
    player.service.parties->tell(party);
}

/// Whether another online member is in an unfinished instance of the party's dungeon.
static bool isUnderWay(Player& player, const Party& party)
{
    return std::ranges::any_of(player.service.parties->members(party), [&](Player* member) {
        if (member == &player || !member->connection || member->record.Pos.nZone != party.zone) return false;
        const auto* const dungeon = dynamic_cast<const Dungeon*>(&member->zone());
        return dungeon && !dungeon->isOver();
    });
}

/// Returns what prevents `member` from entering the party's dungeon with `player`, or nothing. Only the leader can take along
/// other members who are still in a finished dungeon.
static std::optional<PartyHindrance> hindranceOf(Player& member, const Player& player, const Party& party)
{
    const int32_t zone = party.zone;
    PartyHindrance hindrance{.nickname = member.record.szNickName, .zoneid = zone};
    const auto* const dungeon = dynamic_cast<const Dungeon*>(&member.zone());
    const bool isOver = dungeon && dungeon->isOver();
    const bool isFree = isOver && (&member == &player || party.leader() == player.record.dwPlayerID);
    if (member.isInDungeon() && !isFree) {
        hindrance.why = isOver ? PartyHindrance::Result : PartyHindrance::Fights;
        hindrance.zoneid = member.record.Pos.nZone;
        return hindrance;
    }
    try {
        checkGoal(member, zone);
        return std::nullopt;
    } catch (const Refusal& refusal) {
        hindrance.why = refusal.code == ErrorCode::ERROR_INVALID_LEVEL        ? PartyHindrance::Level
                        : refusal.code == ErrorCode::ERROR_INVALID_ZONE_ENTER ? PartyHindrance::UsedUp
                                                                              : PartyHindrance::Order;
        return hindrance;
    }
}

/// Returns the candidates for entering the party's dungeon now: the player and other online members. While isUnderWay(), only
/// the leader can take others along, namely those who can enter and are not in `hasSetOut`.
static std::vector<Player*> departingMembers(Player& player, const Party& party)
{
    std::vector<Player*> members = player.service.parties->members(party);
    std::erase_if(members, [](const Player* member) { return !member->connection; });
    if (!isUnderWay(player, party)) return members;
    const bool leads = party.leader() == player.record.dwPlayerID;
    std::erase_if(members, [&](Player* member) {
        const bool comesAlong =
            leads && !party.hasSetOut.contains(member->record.dwPlayerID) && !hindranceOf(*member, player, party);
        return member != &player && !comesAlong;
    });
    return members;
}

/// Calls other members to the party's hunt in the field. Does not call members in a dungeon.
static void callToHunt(Player& player, const Party& party, const _PACKET_RESPONSE_PARTY_START& call)
{
    for (Player* member : player.service.parties->members(party))
        if (member != &player && member->connection && !member->isInDungeon() &&
            player.service.sharedState->invitationGuard.call(player, *member))
            member->send(call);
}

/// Calls members to the party's dungeon or field hunt. Throws Refusal if one of departingMembers() cannot enter the dungeon:
/// clients then request the reasons.
ANSWER(_PACKET_REQUEST_PARTY_START, _PACKET_RESPONSE_PARTY_START)
{
    Party& party = partyOf(player);
    if (request.nZoneID == hunt && party.zone == hunt) return callToHunt(player, ledBy(player), reply);
    const _TABLE_ZONE& goal = found(player.service.tables.mTableZone.Find(request.nZoneID));
    if (request.nZoneID != party.zone) throw Refusal{ErrorCode::ERROR_CHANGED};
    demand(isDungeon(goal));
    const std::vector<Player*> members = departingMembers(player, party);
    if (std::ranges::any_of(members, [&](Player* member) { return hindranceOf(*member, player, party).has_value(); }))
        throw Refusal{ErrorCode::ERROR_NOT_CONDITION_PARTY_MEMBER};
    if (!isUnderWay(player, party)) ledBy(player).hasSetOut.clear();
    reply.nPartyID = party.id;
    reply.nZoneID = request.nZoneID;
    for (Player* member : members) {
        party.hasSetOut.insert(member->record.dwPlayerID);
        if (member != &player && player.service.sharedState->invitationGuard.call(player, *member)) member->send(reply);
    }
}

WEB_ANSWER(partyhindrances)
{
    Player& player = playerOf(service, request);
    const Party& party = partyOf(player);
    Json rows = Json::array();
    for (Player* member : departingMembers(player, party))
        if (const auto hindrance = hindranceOf(*member, player, party)) rows.add(toJson(*hindrance));
    reply.set("returncode", Json::object({{"players", rows}}));
}

// ---- Leader

ANSWER(_PACKET_REQUEST_PARTY_LEADER, _PACKET_RESPONSE_PARTY_LEADER)
{
    player.service.parties->lead(ledBy(player), request.dwPlayerID);
}

ANSWER(_PACKET_REQUEST_PARTY_LEADER_ENTRUST, _PACKET_RESPONSE_PARTY_LEADER_ENTRUST)
{
    Party& party = partyOf(player);
    if (party.leader() == player.record.dwPlayerID)
        throw Refusal{ErrorCode::ERROR_CHANGED}; // the previous leader has left
    player.service.parties->requestLead(party, player);
}

ANSWER(_PACKET_REQUEST_ENTRUST_REPLY, _PACKET_RESPONSE_ENTRUST_REPLY)
{
    Party& party = ledBy(player);
    if (party.requestor == 0) throw Refusal{ErrorCode::ERROR_CHANGED}; // the member has left
    player.service.parties->answerRequest(party, request.nReply == 1);
    reply._Entrust.dwLeaderID = party.leader();
}

// ---- Party dungeons

ANSWER(_PACKET_REQUEST_PARTY_OFFENCE_DUNGEON_DATA, _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA)
{
    const auto* const fort = dynamic_cast<const FortDungeon*>(&player.zone());
    demand(fort);
    fort->describe(reply);
}
