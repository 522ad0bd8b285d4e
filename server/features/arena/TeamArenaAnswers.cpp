// The team arena: parties and matches.

#include "server/features/arena/TeamMatch.h"

#include "net/protocol/packets/Arena.h"
#include "server/features/guild/Guilds.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"

#include <algorithm>

using namespace server;

static TeamArena& arenaOf(Player& player) { return TeamArena::of(player.service); }
static ArenaParty& partyOf(Player& player) { return arenaOf(player).ofMember(player); }
static ArenaParty& ledBy(Player& player) { return arenaOf(player).ledBy(player); }

ANSWER(_PACKET_REQUEST_ARENA_PARTY_CREATE, _PACKET_RESPONSE_ARENA_PARTY_CREATE)
{
    arenaOf(player).create(player);
    reply.PartyInfo = arenaOf(player).describe(partyOf(player));
}

ANSWER(_PACKET_REQUEST_ARENA_PARTY_INVITE, _PACKET_RESPONSE_ARENA_PARTY_INVITE)
{
    // Looking up the led party first means that a player who leads none is turned away before the
    // guest is even looked up.
    ArenaParty& party = ledBy(player);
    Player* const guest = player.service.player(request.dwPlayerID);
    if (!guest) throw Refusal{ErrorCode::ERROR_ARENA_CAN_NOT_INVITE};
    arenaOf(player).invite(party, *guest);
    reply.PartyInfo = arenaOf(player).describe(party);
}

ANSWER(_PACKET_REQUEST_ARENA_PARTY_REPLY, _PACKET_RESPONSE_ARENA_PARTY_REPLY)
{
    // Maps the number to three answers: a negative value such as -1 gives nullopt, 1 gives true,
    // and anything else, such as 0, gives false.
    const auto joins = request.nAllow < 0 ? std::nullopt : std::optional(request.nAllow == 1);
    arenaOf(player).answer(player, request.nPartyID, joins);
    // Comparing with true matters, because a plain test of the optional would also pass for an
    // answer of false. Only after joining is there a party to describe.
    if (joins == true) reply.PartyInfo = arenaOf(player).describe(partyOf(player));
}

/// Leaves the arena party, or does nothing if the player is in none. The leader can also remove members and withdraw
/// invitations.
ANSWER(_PACKET_REQUEST_ARENA_PARTY_EXIT, _PACKET_RESPONSE_ARENA_PARTY_EXIT)
{
    // Tested before ledBy(), so that members who do not lead can leave too.
    if (request.dwPlayerID == player.record.dwPlayerID) return arenaOf(player).leave(player);
    ArenaParty& party = ledBy(player);
    // Has to come before the membership check, since an invited player is not yet in the party and
    // would be refused there.
    if (arenaOf(player).endInvitation(party, request.dwPlayerID)) return;
    Player* const who = player.service.player(request.dwPlayerID);
    // Comparing the party's address stops a leader from removing someone who belongs to another
    // party.
    if (!who || arenaOf(player).of(*who) != &party) throw Refusal{ErrorCode::ERROR_PARTY_MEMEBER_NULL};
    arenaOf(player).leave(*who);
    who->send(_PACKET_SEND_ARENA_PARTY_KICKOUT{});
}

ANSWER(_PACKET_REQUEST_ARENA_PARTY_LEADER, _PACKET_RESPONSE_ARENA_PARTY_LEADER)
{
    arenaOf(player).lead(ledBy(player), request.dwPlayerID);
}

ANSWER(_PACKET_REQUEST_ARENA_PARTY_LIAISE, _PACKET_RESPONSE_ARENA_PARTY_LIAISE)
{
    ArenaParty& party = ledBy(player);
    // A party that is already searching or matched is refused here, so search() starts from the
    // idle state.
    if (party.state != eMATCHINGSTATE::eMATCHINGSTATE_NONE) throw Refusal{ErrorCode::ERROR_CHANGED};
    arenaOf(player).search(party);
}

/// Returns the id of the player's arena party, and whether the party is searching for a match or taking part in one.
WEB_ANSWER(arenaparty)
{
    const ArenaParty* const party = TeamArena::of(service).of(playerOf(service, request));
    reply.set("partyid", party ? party->id : 0);
    reply.set("searches", party && party->state != eMATCHINGSTATE::eMATCHINGSTATE_NONE); // or has just found a match
}

/// Returns players who can be invited to the arena party, those with the most similar rating first. `nType` selects all
/// players, friends or guild members.
ANSWER(_PACKET_REQUEST_ARENA_PARTYMEMBER_FIND, _PACKET_RESPONSE_ARENA_PARTYMEMBER_FIND)
{
    enum Type { Equals, Friends, Guild };
    reply.nType = request.nType;
    const ArenaParty* const party = arenaOf(player).of(player);
    // Without a party the list is empty, and nobody is excluded as already invited.
    const auto invited = party ? arenaOf(player).invited(*party) : std::vector<uint32_t>();
    const auto isMeant = [&](const Player& other) {
        if (std::ranges::count(invited, other.record.dwPlayerID)) return false;
        switch (request.nType) {
        case Equals: return true;
        // The friend ids come with the request.
        case Friends: return std::ranges::count(request.dwFriendIDs, other.record.dwPlayerID) > 0;
        case Guild: return areInOneGuild(player, other);
        // An unknown type selects nobody, so the reply carries no players.
        default: return false;
        }
    };
    std::vector<_ARENA_DATA> found;
    for (Player* other : player.service.online())
        if (other != &player && isMeant(*other) && arenaOf(player).isFree(*other)) found.push_back(teamRecord(*other));
    // Sorts by distance from the player's own points, in either direction. With 1200 points of
    // one's own, a player with 1190 (distance 10) comes before one with 1500 (distance 300).
    std::ranges::sort(found, {}, [own = teamRecord(player).nAccumHonorPoint](const _ARENA_DATA& other) {
        return std::abs(other.nAccumHonorPoint - own);
    });
    // Cuts the list to the fixed size of the reply, without which the copy would write past its
    // end. It must follow the sort, or close matches could be dropped in favour of distant ones.
    found.resize(std::min(found.size(), reply.ArenaInfo.size()));
    std::ranges::copy(found, reply.ArenaInfo.begin());
}

// ---- Matches

static TeamMatch& matchOf(Player& player)
{
    TeamMatch* const match = TeamMatch::of(player);
    if (!match) throw Refusal{ErrorCode::ERROR_CHANGED}; // the match is over
    return *match;
}

ANSWER(_PACKET_REQUEST_ARENA_TEAM_READY, _PACKET_RESPONSE_ARENA_TEAM_READY) { matchOf(player).ready(player); }

ANSWER(_PACKET_REQUEST_CREATE_ARENA_BUFF, _PACKET_RESPONSE_CREATE_ARENA_BUFF)
{
    // The id is 0 outside the fight, while the next blessing is awaited, or if the table has none
    // for this zone. The return code then becomes 0 as well.
    reply.nBuffID = matchOf(player).blessing();
    if (reply.nBuffID == 0) reply.nReturnCode = 0;
}

ANSWER(_PACKET_REQUEST_GET_ARENA_BUFF, _PACKET_RESPONSE_GET_ARENA_BUFF)
{
    matchOf(player).takeBlessing(player, request.nBuffID);
}

/// Returns the player's side in the team match, and both parties. Without a match, removes the player's quest for team matches.
ANSWER(_PACKET_REQUEST_RE_JOIN_ARENA_PARTY, _PACKET_RESPONSE_RE_JOIN_ARENA_PARTY)
{
    // Uses of() instead of matchOf(), because a missing match must not end in a refusal here: the
    // leftover quest still has to be removed.
    const TeamMatch* const match = TeamMatch::of(player);
    if (!match) {
        TeamMatch::setQuest(player, false);
        reply.nReturnCode = 0;
        return;
    }
    reply.nTeam = match->sideOf(player);
    reply.PartyInfo = match->parties();
}

ANSWER(_PACKET_REQUEST_ARENA_RE_ENTER_INFO, _PACKET_RESPONSE_ARENA_RE_ENTER_INFO)
{
    TeamMatch& match = matchOf(player);
    // While the teams gather, there are no kills or blessings to report yet.
    if (match.isGathering()) throw Refusal{0};
    const auto [red, blue] = match.kills();
    reply.nTeamAKillCount = red;
    reply.nTeamBKillCount = blue;
    reply.nBuffID = match.blessing();
    reply.fNextBuffTime = static_cast<float>(match.untilNextBlessing());
    // Does nothing before the match is over. Afterwards it delivers a result that is still
    // waiting, for example for a player who was disconnected when the fight ended.
    match.tellResult(player);
}

// ---- Rankings and logs

WEB_ANSWER(arena3vs3_reague_ranking)
{
    const auto league = static_cast<int32_t>(request["league"].toInt());
    reply.set("data", describe(service, TeamArena::of(service).best(league)));
}

WEB_ANSWER(arenateamlog)
{
    const auto player = static_cast<int32_t>(playerOf(service, request).record.dwPlayerID);
    Json fights = Json::array();
    // Scans the whole log. A player without fights gets an empty array.
    for (const ArenaLogLeagueData& fight : service.sharedState->arenas.teamMatches)
        if (fight.playerid == player) fights.add(toJson(fight));
    reply.set("data", fights);
}
