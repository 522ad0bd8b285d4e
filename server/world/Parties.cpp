/*
 * Manages parties: who may join, who leads, who is still searching, and which dungeon instance the
 * members share. match() joins an open party, finds members for the player's own party, or stores
 * the search in `searches_` until another player fits. Groups keeps the membership, and the
 * overrides here add the clean-up of searches and the messages to clients. update() has to run
 * continuously, since it ends old invitations and unanswered requests for the lead and sends the
 * members' states.
 */
#include "server/world/Parties.h"

#include "engine/Time.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Quests.h"
#include "server/accounts/Names.h"
#include "server/features/social/InvitationGuard.h"
#include "server/GameService.h"
#include "server/player/PublicRecord.h"
#include "server/world/Channels.h"
#include "server/world/Dungeon.h"
#include "server/world/Dungeons.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

namespace server
{
namespace
{
constexpr double betweenRequests = 60; // seconds after a refusal

// Zero on either side fits any destination: 0 and 7 match, 7 and 7 match, 7 and 8 do not.
bool goesTo(int32_t wanted, int32_t zone) { return wanted == 0 || zone == 0 || wanted == zone; }
bool isOnline(const Player* player) { return player && player->connection; }

/// Whether the player is offline, but was online within the last minute.
bool mayComeBack(const Player* player)
{
    constexpr double timeout = 60;
    return player && !player->connection && player->leftAt + timeout >= Time::real();
}
} // namespace

bool Parties::isFree(const Player& player)
{
    const Party* const party = of(player);
    return !party || party->members.size() == 1;
}

// ---- Members

Party& Parties::create(const Player& player, int32_t zone) { return found({.zone = zone}, player); }

void Parties::leave(const Player& player)
{
    Party* const party = of(player);
    const uint32_t id = player.record.dwPlayerID;
    // A request ends when either side of it leaves: the member who asked, or the leader who was to
    // answer.
    if (party && party->requestor && (party->requestor == id || party->leader() == id)) {
        party->requestor = 0;
        // Sent before Groups::leave(), while the leaving player still belongs to the party and
        // gets the message, too.
        tellRequest(*party, eEntrustState::eENTRUST_NONE);
    }
    Groups::leave(player);
}

void Parties::comeBack(Player& player)
{
    player.channel = channelFor(player);
    if (const Party* const party = of(player)) tell(*party);
}

void Parties::changed(Party& party)
{
    // Members have no use for a search any more, and joining ends the wait after being sent away.
    // Otherwise, a player who came back by invitation and left again would still be kept out.
    for (const uint32_t id : party.members) {
        searches_.erase(id);
        party.sentAway.erase(id);
    }
    tell(party);
}

void Parties::sendAway(const Player& player)
{
    constexpr double peace = 600; // seconds
    // Has to be noted before leave(), after which of() no longer finds this party for the player.
    // Members who are offline get no wait.
    if (Party* const party = of(player); party && player.connection)
        party->sentAway[player.record.dwPlayerID] = Time::real() + peace;
    leave(player);
}

bool Parties::suits(const Party& party, const Player& player) const
{
    const Player* const leader = service.player(party.leader());
    const auto sentAway = party.sentAway.find(player.record.dwPlayerID);
    // Does not look at `isOpen`, which takes() adds. A wait that ends at 1600 blocks the player up
    // to and including 1600. If the leader is not found, the check for peace is skipped.
    return !isFull(party) && (sentAway == party.sentAway.end() || sentAway->second < Time::real()) &&
           (!leader || areAtPeace(player, *leader)) && player.record.nPoint[+ePOINT::LEVEL] >= party.level &&
           player.record.fAbility[+eABILITY::BATTLE_POWER] >= static_cast<float>(party.power);
}

bool Parties::takes(const Party& party, const Player& player) const { return party.isOpen && suits(party, player); }

/// Returns the party record for an invited player, without the members' positions and private data.
static _PARTY forStrangers(const GameService& service, _PARTY party)
{
    // `party` is a copy, so the caller's record stays as it is. Members who are not loaded keep
    // the data that describe() has entered.
    for (_PARTY_MEMBER& member : party.PartyMember)
        if (const Player* const player = service.loaded(member.PCInfo.dwPlayerID))
            member.PCInfo = publicRecordOf(*player, false);
    return party;
}

void Parties::invite(Party& party, Player& player)
{
    if (!player.connection) throw Refusal{ErrorCode::ERROR_PARTY_OFFLINE_PLAYER};
    // isFree() also accepts the only member of a party, so the second condition is needed to
    // refuse someone who is alone in this very party.
    if (!isFree(player) || of(player) == &party) throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_PARTY};
    if (std::ranges::count(invited(party), player.record.dwPlayerID))
        throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_APPLICANT};
    if (isFull(party)) throw Refusal{ErrorCode::ERROR_PARTY_FULL};
    invitationGuard().ask(*service.player(party.leader()), player, party.id);
    player.send(_PACKET_SEND_PARTY_INVITE{.PartyInfo = forStrangers(service, describe(party))});
    tell(party);
}

void Parties::takeBack(Player& guest, int32_t id) const
{
    guest.send(_PACKET_BROADCAST_PARTY_UPDATE{.PartyInfo = {.nPartyID = id}});
}

// ---- Leader

/// Makes `player` the leader, and drops a pending request for the lead. Throws Refusal if `player` is not a member.
void Parties::lead(Party& party, uint32_t player)
{
    // Comes first because it throws for a player who is not a member. In that case, a pending
    // request stays as it is.
    Groups::lead(party, player);
    party.requestor = 0;
    tellRequest(party, eEntrustState::eENTRUST_NONE);
}

void Parties::requestLead(Party& party, const Player& player)
{
    const double now = Time::real();
    // Removes waits that are over, so that contains() below is enough to tell whether the player
    // still has to wait.
    std::erase_if(party.refused, [now](const auto& refusal) { return refusal.second < now; });
    if (party.requestor || party.refused.contains(player.record.dwPlayerID))
        throw Refusal{ErrorCode::ERROR_PARTY_ALEADY_ENTRUST};
    party.requestor = player.record.dwPlayerID;
    party.requested = now;
    party.requestEnds = now + secondsToBeAsked;
    const Player* const leader = service.player(party.leader());
    // The request has to be stored before this call, because answerRequest() reads the new leader
    // from `requestor`.
    if (!isOnline(leader) && !mayComeBack(leader)) return answerRequest(party, true);
    tellRequest(party, eEntrustState::eENTRUST_REQUEST);
}

void Parties::answerRequest(Party& party, bool agrees)
{
    // Clears the request but keeps the id, so that the message at the end already reports no
    // requestor.
    const uint32_t requestor = std::exchange(party.requestor, 0);
    if (agrees) return lead(party, requestor);
    party.refused[requestor] = Time::real() + betweenRequests;
    if (Player* const player = service.player(requestor)) player->send(_PACKET_SEND_ENTRUST_REPLAY{.nReplay = 0});
    tellRequest(party, eEntrustState::eENTRUST_NONE);
}

void Parties::askAnew(const Player& leader)
{
    const Party* const party = of(leader);
    if (party && party->requestor && party->leader() == leader.record.dwPlayerID)
        tellRequest(*party, eEntrustState::eENTRUST_REQUEST);
}

// Sends the state to all members, not only to the leader and the requestor.
void Parties::tellRequest(const Party& party, eEntrustState state)
{
    for (Player* member : members(party))
        member->send(_PACKET_BROADCAST_PARTY_LEADER_ENTRUST{.Entrust = {.dwLeaderID = party.leader(),
                                                                        .dwRequestorID = party.requestor,
                                                                        .fRequestTime = secondsToBeAsked,
                                                                        .eState = state}});
}

/// Grants requests for the lead that the leader has not answered in time.
void Parties::dropOldRequests()
{
    for (Party& party : groups_) {
        const Player* const leader = service.player(party.leader());
        // While the leader has been offline for up to a minute, the request stays open even if its
        // time is over. An online leader gets no such extension.
        if (party.requestor && !isAwaited(leader, party.requested, party.requestEnds) && !mayComeBack(leader))
            answerRequest(party, true);
    }
}

// ---- Matchmaking

/// Returns a party that accepts the player and can go to `zone` (0: any), or null. Excludes parties with a member in a dungeon.
Party* Parties::findOpen(int32_t zone, const Player& player)
{
    const auto found = std::ranges::find_if(groups_, [&](const Party& party) {
        const auto all = members(party);
        // Excludes the player's own party, which could otherwise be found when its only member
        // searches.
        return &party != of(player) && takes(party, player) && goesTo(party.zone, zone) &&
               std::ranges::any_of(all, isOnline) &&
               std::ranges::none_of(all, [](const Player* member) { return member->isInDungeon(); });
    });
    return found == groups_.end() ? nullptr : &*found;
}

// Tries four ways in this order: join an open party, find members for the player's own party,
// found a party with another searching player, or store the search and wait. All but the last go
// on to takeSearchers().
void Parties::match(Player& player, int32_t zone)
{
    constexpr double timeout = 12; // clients repeat the search after ten seconds
    Party* party = isFree(player) ? findOpen(zone, player) : nullptr;
    if (party) {
        join(*party, player);
    } else if ((party = of(player))) {
        // Any member can start the search for more members, but only the leader changes the
        // destination.
        if (party->leader() == player.record.dwPlayerID) party->zone = zone;
    } else {
        const double now = Time::real();
        // Has to run before the pairing below, which would otherwise pick players who have gone
        // offline or whose clients no longer repeat the search.
        std::erase_if(searches_, [&](const auto& search) {
            return search.second.until < now || !isOnline(service.loaded(search.first));
        });
        // Without this, a repeated search would find the player's own earlier entry and pair the
        // player with himself.
        searches_.erase(player.record.dwPlayerID);
        // The map is sorted by player id, so the lowest id that fits is taken, not the longest
        // wait.
        const auto other = std::ranges::find_if(searches_, [&](const auto& search) {
            return goesTo(search.second.zone, zone) && areAtPeace(player, *service.player(search.first));
        });
        if (other == searches_.end()) {
            searches_[player.record.dwPlayerID] = {zone, now + timeout};
            return;
        }
        // goesTo() has made sure that the zones are equal or that one is 0, so the maximum is the
        // actual destination: 0 and 7 give 7.
        party = &create(*service.player(other->first), std::max(zone, other->second.zone));
        join(*party, player);
    }
    takeSearchers(*party);
}

bool Parties::stopLooking(const Player& player) { return searches_.erase(player.record.dwPlayerID) > 0; }

void Parties::takeSearchers(Party& party)
{
    // Iterates over a copy, because changed() erases the searches of members while players join.
    for (const auto& [id, search] : std::map(searches_)) {
        const Player* const player = service.player(id);
        // Uses suits() instead of takes(), so that a party that is not open can also find members
        // this way. The check runs anew for each player and thus stops at a full party.
        if (isOnline(player) && suits(party, *player) && search.until >= Time::real() &&
            goesTo(search.zone, party.zone))
            join(party, *player);
    }
}

int32_t Parties::dungeonFor(const Player& player)
{
    // The player's position must already hold the zone of the dungeon, which also has to exist in
    // the zone table.
    const int32_t zone = player.record.Pos.nZone;
    const Party* const party = isForParties(service.tables.mTableZone.Find(zone)->dwZoneType) ? of(player) : nullptr;
    for (Player* member : party ? members(*party) : std::vector<Player*>())
        if (member != &player && fightsIn(zone, *member)) return member->ownDungeon;
    return service.newDungeon();
}

bool Parties::fightsIn(int32_t zone, Player& member)
{
    // The order matters: the cast throws std::bad_cast for a zone that is not a Dungeon, so
    // `ownDungeon` is tested first.
    return member.ownDungeon && member.record.Pos.nZone == zone && !dynamic_cast<Dungeon&>(member.zone()).isOver();
}

// ---- Notifications

_PARTY Parties::describe(const Player& player)
{
    const Party* const party = of(player);
    return party ? describe(*party) : _PARTY();
}

_PARTY Parties::describe(const Party& party) const
{
    _PARTY description{.nPartyID = party.id,
                       .szName = party.name,
                       .dwLeaderID = party.leader(),
                       .nAutoJoin = party.isOpen,
                       .nZoneID = party.zone,
                       .nLevel = party.level,
                       .nBattlePower = party.power,
                       .nTargetID = party.target};
    auto place = description.PartyMember.begin();
    const auto add = [&](const Player& player, eMEMBERSTATE state) {
        // Members are added before invited players, so if the record has too few places, invited
        // players are left out first.
        if (place == description.PartyMember.end()) return;
        const bool isIn = state == eMEMBERSTATE::MEMBERSTATE_MEMBER; // only members see positions
        *place++ = {.eMemberState = state, .nOnline = isOnline(&player), .PCInfo = publicRecordOf(player, isIn)};
    };
    for (const Player* member : members(party)) add(*member, eMEMBERSTATE::MEMBERSTATE_MEMBER);
    for (const uint32_t id : invited(party))
        if (const Player* const player = service.player(id)) add(*player, eMEMBERSTATE::MEMBERSTATE_INVITE);
    return description;
}

void Parties::tell(const Party& party)
{
    const _PACKET_BROADCAST_PARTY_UPDATE news{.PartyInfo = describe(party)};
    for (Player* member : members(party)) member->send(news);
}

static bool mayEnter(Player& player, const _TABLE_ZONE& dungeon)
{
    // checkEntry() reports a refusal by throwing, which is turned into false here. Other
    // exceptions pass through.
    try {
        Dungeons(player).checkEntry(dungeon);
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

/// Returns the zone id of a party dungeon in which another party member still fights. 0 if there is none, or if the player may
/// not enter it.
static int32_t fightOf(Parties& parties, Player& player)
{
    const Party* const party = parties.of(player);
    for (Player* const member : party ? parties.members(*party) : std::vector<Player*>()) {
        const int32_t zone = member->record.Pos.nZone;
        const _TABLE_ZONE* const row = player.service.tables.mTableZone.Find(zone);
        const bool isOther = member != &player && member->connection;
        // The first member who fights decides: if the player may not enter that dungeon, the
        // result is 0 without a look at the others.
        if (isOther && row && isForParties(row->dwZoneType) && Parties::fightsIn(zone, *member))
            return mayEnter(player, *row) ? zone : 0;
    }
    return 0;
}

/// Adds, updates or removes the quest that leads the player to party members who fight in a dungeon.
static void renewQuest(Parties& parties, Player& player)
{
    constexpr int32_t quest = 14001;
    _QUEST_DATA& place = player.record.QuestData[+eQUESTSLOT::QUESTSLOT_DUNGEON_2];
    const int32_t zone = fightOf(parties, player);
    // nCount[0] holds the zone that was last sent, so clients hear only of changes. An empty slot
    // has 0 there, which equals "no fight".
    if (place.nCount[0] == zone) return;
    place = {.nQuestID = quest,
             .eQuestState = zone ? eQUESTSTATE::QUESTSTATE_REGIST : eQUESTSTATE::QUESTSTATE_CANCEL,
             .nCount = {zone}};
    player.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = place});
    // Cleared only after sending, because the client needs the quest's id and the cancelled state
    // to remove it.
    if (!zone) place = {};
}

void Parties::update()
{
    if (Time::real() < next_) return;
    // Counts from the current time, so a long pause is followed by one run and not by a burst of
    // missed ones.
    next_ = Time::real() + 1;
    for (Player* const player : service.online())
        if (player->isInZone) renewQuest(*this, *player);
    dropOldInvitations();
    dropOldRequests();
    removeInactive(3600);
    for (const Party& party : groups_) {
        // Each state goes to all members, including the one it describes: a party of five causes
        // 25 packets per run. Members without a connection are reported with nOnline 0.
        const auto all = members(party);
        for (const Player* member : all) {
            const _CREATURE_PC now = publicRecordOf(*member);
            const _PACKET_BROADCAST_PARTYMEMBER_UPDATE news{.dwPlayerID = now.dwPlayerID,
                                                            .nLevel = now.nLevel,
                                                            .nPoint = now.nPoint,
                                                            .fAbility = now.fAbility,
                                                            .Move = now.Move,
                                                            .nOnline = member->connection ? 1 : 0};
            for (Player* hearer : all) hearer->send(news);
        }
    }
}
} // namespace server
