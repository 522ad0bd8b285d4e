/*
 * Runs the lobby and the rating of the team arena, with one lobby for each GameService. search()
 * takes a party from NONE to ING; match() sets it and its opponent to DONE and hands both to a
 * TeamMatch, which update() drives until it ends. countTeamFight() books a result in the player's
 * record and in the shared log `teamMatches`. endSeason() and fighters() read from that log in
 * which season a player last fought, so its entries must stay in the order of the matches. rank()
 * fills `ranks_`, from which readRank() and best() copy.
 */
#include "server/features/arena/TeamArena.h"

#include "engine/Time.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Party.h"
#include "player/Dates.h"
#include "server/features/arena/Arenas.h"
#include "server/features/arena/TeamMatch.h"
#include "server/GameService.h"
#include "server/player/Periods.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <ranges>
#include <set>

namespace server
{
using enum eMATCHINGSTATE;

namespace
{
// Created on first use. A map keeps its elements in place, so a reference from TeamArena::of()
// stays valid until forget() erases that lobby.
std::map<const GameService*, TeamArena>& arenas()
{
    static std::map<const GameService*, TeamArena> arenas;
    return arenas;
}

/// Returns the current season, or null.
const _TABLE_ARENA2_SEASON* seasonOf(GameService& service)
{
    const DateTime now = service.now();
    // Days are compared as decimal numbers: 7 March 2024 becomes 20240307. If several seasons
    // contain the day, the first row found counts.
    const int32_t today = now.year() * 10'000 + now.month() * 100 + now.day();
    const auto seasons =
        service.tables.Query("{0} between dwStartDay and dwEndDay", service.tables.mTableArena2Season, today);
    return seasons.empty() ? nullptr : seasons[0];
}

// Checks only the first day of the season. That is enough for its callers, which pass the current
// season and the time of a past match.
bool isIn(const _TABLE_ARENA2_SEASON& season, int32_t time)
{
    const DateTime day = DateTime::fromUnix(time);
    return day.year() * 10'000 + day.month() * 100 + day.day() >= season.dwStartDay;
}

bool isOpen(GameService& service)
{
    // Without a current season, or without a schedule row for it, the arena is closed.
    const auto* const season = seasonOf(service);
    const auto* const hours = season ? service.tables.mTableSchedule.Find(season->dwScheduleID) : nullptr;
    TimeSpan left;
    return hours && hours->CheckEnable(service.now(), hours->dwServiceStep, left);
}

/// If the player's last match was before the current season, mails the reward for the reached league, and resets the record.
void endSeason(Player& player)
{
    constexpr int32_t endOfSeason = 60052;
    _ARENA_DATA& record = teamRecord(player);
    const auto* const season = seasonOf(player.service);
    auto& fights = player.service.sharedState->arenas.teamMatches;
    const auto isOwn = [id = record.nPlayerID](const ArenaLogLeagueData& fight) {
        return static_cast<uint32_t>(fight.playerid) == id;
    };
    // New matches are appended, so the search from the back finds the player's latest one.
    const auto last = std::find_if(fights.rbegin(), fights.rend(), isOwn);
    // Between seasons nothing happens, so the reward and the reset wait until the next season has
    // begun.
    if (!season || last == fights.rend() || isIn(*season, last->time)) return;
    // Has to come before the reset below, which clears the league that decides the reward.
    if (const auto* const league = player.service.tables.mTableArena2League.Find(record.nLeague))
        player.sendMail({.itemid = league->dwLeague_SeasonReward,
                         .count = 1,
                         .titleid = endOfSeason,
                         .nickname = player.service.tables.mTableZone.Find(TeamMatch::zone)->szZonename});
    for (ArenaLogLeagueData& fight : fights | std::views::filter(isOwn)) fight.arrangement = 0; // restart placement
    // Everything not named here returns to its default: match counts, league, daily coins and the
    // best league already rewarded.
    record = {.nArenaID = record.nArenaID, .nArenaType = record.nArenaType};
    player.point(ePOINT::PENALTY) = 0;
    // Called for its effect: as no matches are counted now, it sets the rating back to the
    // starting points.
    teamRecord(player);
}
} // namespace

_ARENA_DATA& teamRecord(Player& player)
{
    constexpr int32_t firstPoints = 1000;
    _ARENA_DATA& record = arenaRecord(player, eZONETYPE::ZONETYPE_ARENA_3VS3);
    // Until the first match is counted, every call writes the starting points again, so an earlier
    // change of the rating would not last.
    if (fightsOf(record) == 0) record.nAccumHonorPoint = firstPoints;
    return record;
}

int32_t fightsOf(const _ARENA_DATA& record) { return record.nWinCount + record.nLoseCount + record.nDrewCount; }

int32_t fightsOf(const Player& player)
{
    // Does not go through teamRecord(), which would write to the record. A player without a record
    // has 0 matches.
    const _ARENA_DATA* const record = findArenaRecord(player.record, eZONETYPE::ZONETYPE_ARENA_3VS3);
    return record ? fightsOf(*record) : 0;
}

void countTeamFight(Player& player, eGAME_RESULT result, int32_t ahead, ArenaLogLeagueData fight)
{
    constexpr int32_t usual = 20, mostForOdds = 10, coinsWithoutLeague = 60;
    endSeason(player); // the record may be from an earlier season
    _ARENA_DATA& record = teamRecord(player);
    const bool hasWon = result == eGAME_RESULT::eGAME_WIN || result == eGAME_RESULT::eGAME_OUTWIN;
    const bool isDraw = result == eGAME_RESULT::eGAME_DREW;
    fight.time = static_cast<int32_t>(player.service.now().toUnix());
    fight.playerid = static_cast<int32_t>(record.nPlayerID);
    fight.result = result;
    fight.prepoint = record.nAccumHonorPoint;
    // Taken before the counts go up, so it is set for the first five matches of a season.
    fight.arrangement = fightsOf(record) < TeamArena::soloFights;
    ++(hasWon ? record.nWinCount : isDraw ? record.nDrewCount : record.nLoseCount);
    // Every 25 points of lead shift the result by one point, up to 10. With a lead of 100, a
    // victory brings 16, a draw costs 4 and a defeat costs 24. With 300 points behind, -12 is
    // limited to -10, so a victory brings 30 and a defeat costs 10. Differences below 25 are cut
    // to 0.
    const int32_t odds = std::clamp(ahead / 25, -mostForOdds, mostForOdds);
    record.nAccumHonorPoint = std::max(0, fight.prepoint + (hasWon ? usual : isDraw ? 0 : -usual) - odds);
    fight.postpoint = record.nAccumHonorPoint;
    ++player.record.HonorData.nArenacount;
    player.record.HonorData.nArenawin += hasWon;

    auto& leagues = player.service.tables.mTableArena2League;
    // The fifth match is already counted here, so it places the player. The league is found anew
    // after each match and can also fall. The climb starts at 1 and needs consecutive ids: it ends
    // at the first missing row or the first one whose points are not reached.
    if (fightsOf(record) >= TeamArena::soloFights) {
        record.nLeague = 1;
        for (const auto* next = leagues.Find(2); next && next->dwLeague_Exp <= record.nAccumHonorPoint;
             next = leagues.Find(next->dwID + 1))
            record.nLeague = next->dwID;
    }
    const _TABLE_ARENA2_LEAGUE* const league = leagues.Find(record.nLeague);
    // nCheckReward holds the highest league rewarded, so falling and climbing back pays nothing. A
    // player who skips leagues gets only the reward of the one reached.
    if (league && record.nLeague > record.nCheckReward) { // new best league
        record.nCheckReward = record.nLeague;
        player.point(ePOINT::ARENAPOINT) += league->dwLeague_Reward;
    }
    const int32_t most = league ? league->dwLeague_DayLimit : coinsWithoutLeague;
    // A victory brings up to 20 coins, a draw 10 and a defeat 5, but no more than the day's limit
    // leaves. Without a league, a victory after 50 coins brings 10, as the limit is 60. The league
    // reward above does not count towards the limit.
    const int32_t coins = std::clamp(most - record.nDailyHonorPoint, 0, hasWon ? 20 : isDraw ? 10 : 5);
    record.nDailyHonorPoint += coins;
    player.point(ePOINT::ARENAPOINT) += coins;
    fight.league = record.nLeague;
    auto& fights = player.service.sharedState->arenas.teamMatches;
    // The entry is complete only now: it holds the rating before and after the match, and the
    // league that resulted.
    fights.push_back(fight);
    keepLast(Arenas::remembered, fights,
             [&](const ArenaLogLeagueData& each) { return each.playerid == fight.playerid; });
}

void startTeamDay(Player& player)
{
    // Also keeps a record that endSeason() has just emptied from being reset again on the
    // following days.
    if (fightsOf(player) == 0) return;
    teamRecord(player).nDailyHonorPoint = 0;
    endSeason(player);
}

// The constructor and destructor are defined here because the header only declares TeamMatch, and
// destroying `matches_` needs the complete type.
TeamArena::TeamArena(GameService& service) : Groups(service) {}
TeamArena::~TeamArena() = default;
TeamArena& TeamArena::of(GameService& service) { return arenas().try_emplace(&service, service).first->second; }
void TeamArena::forget(GameService& service) { arenas().erase(&service); }

// ---- Parties

void TeamArena::create(const Player& player)
{
    if (ArenaParty* const party = of(player)) return changed(*party);
    found({}, player);
}

bool TeamArena::isFree(const Player& player)
{
    const ArenaParty* const own = of(player);
    return player.connection && fightsOf(player) >= soloFights &&
           (!own || (own->members.size() == 1 && own->state == eMATCHINGSTATE_NONE));
}

// Less strict than isFree(): someone alone in a party that is searching can still join another,
// but not once that party has its match.
bool TeamArena::canJoin(const Player& player)
{
    const ArenaParty* const own = of(player);
    return !own || (own->members.size() == 1 && own->state != eMATCHINGSTATE_DONE);
}

void TeamArena::invite(ArenaParty& party, Player& guest)
{
    const bool hasLeague =
        std::ranges::all_of(members(party), [](const Player* member) { return fightsOf(*member) >= soloFights; });
    const auto guests = invited(party);
    // In a full party, an invited player who is in a dungeon can lose the place to the new guest.
    const auto busy = std::ranges::find_if(guests, [this](uint32_t id) {
        const Player* const invited = service.player(id);
        return invited && invited->isInDungeon();
    });
    const bool hasRoom = !isFull(party) || busy != guests.end();
    if (!hasLeague || !isFree(guest) || of(guest) == &party || !hasRoom || party.state != eMATCHINGSTATE_NONE)
        throw Refusal{ErrorCode::ERROR_ARENA_CAN_NOT_INVITE};
    if (std::ranges::count(guests, guest.record.dwPlayerID)) throw Refusal{ErrorCode::ERROR_PARTY_ALREADY_APPLICANT};
    // Must be read before the new invitation. That one could fill the party although no guest is
    // busy, and `busy` would then be the end iterator. If the party was full before, the check of
    // `hasRoom` has ensured that `busy` is valid.
    const bool wasFull = isFull(party);
    invitationGuard().ask(*service.player(party.leader()), guest, party.id);
    if (wasFull) endInvitation(party, *busy); // cannot answer in a dungeon
    guest.send(_PACKET_SEND_ARENA_PARTY_INVITE{.PartyInfo = describe(party)});
    tell(party);
}

void TeamArena::takeBack(Player& guest, int32_t id) const
{
    guest.send(_PACKET_BROADCAST_ARENA_PARTY_UPDATE{.PartyInfo = {.nPartyID = id}});
}

void TeamArena::changed(ArenaParty& party)
{
    // A party in the state DONE keeps it, so changes among its members do not put it back into the
    // lobby during a match.
    if (party.state == eMATCHINGSTATE_ING) party.state = eMATCHINGSTATE_NONE;
    tell(party);
}

void TeamArena::update()
{
    // Matches advance on every call, even if no parties are left. The lobby work below is limited
    // by `next_`.
    std::erase_if(matches_, [](const auto& match) { return !match->update(); });
    if (groups_.empty() || Time::real() < next_) return;
    next_ = Time::real() + 1;
    dropOldInvitations();
    for (ArenaParty& party : groups_)
        if (isReady(party)) match(party); // after a member has left a dungeon
    removeInactive(60);
}

// ---- Matchmaking

void TeamArena::search(ArenaParty& party)
{
    if (!isOpen(service)) throw Refusal{ErrorCode::ERROR_ARENA_NOT_TIME};
    // All checks come before the first change, so a refusal leaves the state and the invitations
    // as they were.
    for (const Player* member : members(party)) {
        if (member->isInDungeon()) throw Refusal{ErrorCode::ERROR_ARENA_PARTY_ZONE_CHANGE};
        const _DATETIME& penalty = member->record.DateTime[+eDATETIME::DATETIME_ARENA_PENALTY];
        // A date of 0 means that no penalty is stored.
        if (penalty.nDate && goesOn(service.now(), GetDateTime(penalty), TeamMatch::longestPenalty))
            throw Refusal{ErrorCode::ERROR_ARENA_PENALTY};
    }
    for (const uint32_t guest : invited(party)) endInvitation(party, guest);
    party.state = eMATCHINGSTATE_ING;
    tell(party);
    for (Player* member : members(party)) member->send(_PACKET_SEND_ARENA_PARTY_LIAISE{});
    // If no opponent is ready yet, the party stays in the state ING and update() tries again.
    match(party);
}

bool TeamArena::isReady(const ArenaParty& party) const
{
    const auto isFree = [](const Player* member) { return member->isInZone && !member->isInDungeon(); };
    return party.state == eMATCHINGSTATE_ING && std::ranges::all_of(members(party), isFree);
}

/// Starts a match against another party that is ready, if there is one.
void TeamArena::match(ArenaParty& party)
{
    // Takes the first ready party in the order of the list; rating and number of members play no
    // part. The party itself has to be left out, because it can be ready too.
    const auto other =
        std::ranges::find_if(groups_, [&](const ArenaParty& other) { return &other != &party && isReady(other); });
    if (other == groups_.end()) return;
    for (ArenaParty* each : {&*other, &party}) {
        each->state = eMATCHINGSTATE_DONE;
        tell(*each);
    }
    matches_.push_back(std::make_unique<TeamMatch>(service, *other, party));
}

TeamMatch* TeamArena::matchOf(const Player& player) const
{
    const auto found = std::ranges::find_if(matches_, [&](const auto& match) { return match->sideOf(player) != 0; });
    return found == matches_.end() ? nullptr : found->get();
}

std::vector<const Character*> TeamArena::fighters() const
{
    const auto* const season = seasonOf(service);
    std::set<int32_t> absent; // no match this season: their points are old
    // The log runs from old to new, so each player's latest match decides: an old one inserts the
    // id, a later one of this season erases it. Without a season nobody is absent.
    for (const ArenaLogLeagueData& fight : service.sharedState->arenas.teamMatches)
        if (!season || isIn(*season, fight.time))
            absent.erase(fight.playerid);
        else
            absent.insert(fight.playerid);
    std::vector<const Character*> fighters;
    for (const Character* character : service.everybody()) {
        const _ARENA_DATA* const record =
            character->player ? findArenaRecord(character->player->record, eZONETYPE::ZONETYPE_ARENA_3VS3)
                              : character->arena(eZONETYPE::ZONETYPE_ARENA_3VS3);
        if (record && fightsOf(*record) != 0 && !absent.contains(static_cast<int32_t>(character->id)))
            fighters.push_back(character);
    }
    return fighters;
}

void TeamArena::rank()
{
    std::vector<_ARENA_DATA> ranking;
    for (const Character* character : fighters())
        ranking.push_back(arenaRecord(*character, eZONETYPE::ZONETYPE_ARENA_3VS3));
    // Fighters with equal points keep the order of fighters() and still get different ranks.
    std::ranges::stable_sort(ranking, std::greater(), &_ARENA_DATA::nAccumHonorPoint);
    ranks_.clear();
    std::map<int32_t, int32_t> ofLeague;
    // If the sorted records have the leagues 2, 1 and 2, they get the ranks 1, 2 and 3 overall,
    // and 1, 1 and 2 within their leagues. Without a league, the second rank is 0.
    for (int32_t rank = 0; const _ARENA_DATA& record : ranking)
        ranks_[record.nPlayerID] = {++rank, record.nLeague ? ++ofLeague[record.nLeague] : 0};
    for (Player* const player : service.loaded()) readRank(*player);
}

void TeamArena::copyRanks(_ARENA_DATA& record) const
{
    const auto ranks = ranks_.find(record.nPlayerID);
    // A fighter missing from the last ranking keeps the ranks already in the record.
    if (ranks == ranks_.end()) return;
    record.nRanking = ranks->second.all;
    record.nCurrentRanking = ranks->second.ofLeague;
}

void TeamArena::readRank(Player& player) const
{
    if (fightsOf(player) != 0) copyRanks(teamRecord(player));
}

std::vector<_ARENA_DATA> TeamArena::best(int32_t league) const
{
    constexpr size_t most = 50;
    std::vector<_ARENA_DATA> best;
    for (const Character* character : fighters()) {
        // A copy, so filling in the ranks does not change the character's own record. They date
        // from the last call of rank().
        _ARENA_DATA record = arenaRecord(*character, eZONETYPE::ZONETYPE_ARENA_3VS3);
        copyRanks(record);
        if (league == 0 || record.nLeague == league) best.push_back(record);
    }
    std::ranges::sort(best, {}, &_ARENA_DATA::nRanking);
    // Cut only after sorting, so that the best ranks remain.
    best.resize(std::min(best.size(), most));
    return best;
}

// ---- Notifications

_PARTY_ARENA TeamArena::describe(const ArenaParty& party) const
{
    _PARTY_ARENA description{.nPartyID = party.id, .dwLeaderID = party.leader()};
    size_t place = 0;
    const auto add = [&](uint32_t id, eMEMBERSTATE state) {
        Player* const player = service.player(id);
        // Players who are not loaded are skipped without leaving a gap. Members are added before
        // guests, so guests are the first to be dropped if the places run out.
        if (!player || place == description.PartyMember.size()) return;
        description.PartyMember[place] = {
            .eMemberState = state, .nOnline = player->connection ? 1 : 0, .PCInfo = publicRecordOf(*player, false)};
        // `place` moves on only here, so both arrays describe the same player at the same index.
        description.ArenaData[place++] = teamRecord(*player);
    };
    for (const uint32_t id : party.members) add(id, eMEMBERSTATE::MEMBERSTATE_MEMBER);
    for (const uint32_t id : invited(party)) add(id, eMEMBERSTATE::MEMBERSTATE_INVITE);
    return description;
}

void TeamArena::tell(const ArenaParty& party)
{
    // Contains the party's current state, so callers have to change that first. Invited guests are
    // in the description but do not receive it.
    const _PACKET_BROADCAST_ARENA_PARTY_UPDATE news{.PartyInfo = describe(party), .nArenaMatchingState = +party.state};
    for (Player* member : members(party)) member->send(news);
}
} // namespace server
