/*
 * Runs a team match from gathering through the fight to the delivery of results. The zone passes
 * kills and reconnects on to the match, while update() does its work at most once a second: it
 * notes who is present, starts the fight and lets countSecond() handle the clock, the blessings
 * and the end. The state moves from Gathering to Fight to Over and does not go back. end() settles
 * the score and stores a result for each fighter who has not left, and the match stays alive until
 * those results are delivered or their owners have been away too long.
 */
#include "server/features/arena/TeamMatch.h"

#include "engine/Time.h"
#include "features/arena/ArenaLogs.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "server/features/quests/Quests.h"
#include "server/GameService.h"
#include "server/player/PublicRecord.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

namespace server
{
namespace
{
// Sides count from 1, so arrays by side are indexed with side - 1. The opposing side is red + blue
// - side: 3 - 1 = 2 for red, and 3 - 2 = 1 for blue.
constexpr int32_t red = 1, blue = 2;
constexpr int32_t quest = 15902;
constexpr double untilTheyStart = 40; // seconds; clients enter after ten
constexpr double timeout = 60;        // seconds until a disconnected player counts as gone
constexpr double betweenBlessings = 30;

/// Zone of a team match. The match decides which attacks are allowed.
class TeamMatchZone : public Zone
{
public:
    using Zone::Zone;

    void enter(Player& player) override
    {
        // Read before the base call, so that it tells the state on arrival. A player who was
        // already in the zone has not reconnected, and returned() is skipped.
        const bool isBackOnItsFeet = player.isInZone;
        Zone::enter(player);
        if (TeamMatch* const match = TeamMatch::of(player); match && !isBackOnItsFeet) match->returned(player);
    }

    bool mayAttack(const Player& attacker, const Player& victim) const override
    {
        const TeamMatch* const match = TeamMatch::of(attacker);
        // Requires the fight to be running, so nobody can attack while the teams gather or after
        // the end, and team members cannot attack each other.
        return match && match->isFight() && match->sideOf(attacker) != match->sideOf(victim);
    }

    /// Counts a kill for the match, and not as murder.
    void murdered(Player& victim, Player& killer) override
    {
        TeamMatch* const match = TeamMatch::of(killer);
        if (!match) return;
        // Must precede kills(), or the broadcast would show the score without this kill.
        match->killed(victim, killer);
        const auto [redKills, blueKills] = match->kills();
        send(_PACKET_BROADCAST_CREATURE_DIE_ARENA_TEAM{.nAttackID = killer.sequence,
                                                       .nDeadID = victim.sequence,
                                                       .nAKillCount = redKills,
                                                       .nBKillCount = blueKills,
                                                       .szNickName = killer.record.szNickName,
                                                       .szMunpaName = killer.record.MunpaData.szMunpaName.view()});
    }
};

// Average points of the party, rounded by integer division: 1200, 1000 and 951 add up to 3151 and
// give 1050. The party must have at least one member, or this divides by zero.
int32_t pointsOf(GameService& service, const ArenaParty& party)
{
    int32_t sum = 0;
    for (const uint32_t id : party.members)
        if (Player* const member = service.player(id)) sum += teamRecord(*member).nAccumHonorPoint;
    return sum / static_cast<int32_t>(party.members.size());
}
} // namespace

// The parties are copied into teams_, so later changes to the originals, including their
// dissolution, do not affect the match.
TeamMatch::TeamMatch(GameService& service, const ArenaParty& redTeam, const ArenaParty& blueTeam)
    : service(service), teams_{redTeam, blueTeam}, number_(service.newDungeon()), begin_(Time::real()),
      blessings_(service.tables.Query("dwuse_zone = {0}", service.tables.mTableArena2Buff, zone))
{
    // Setting seen to the creation time gives everyone the full timeout to appear before counting
    // as gone.
    for (const int32_t side : {red, blue})
        for (const uint32_t id : teams_.at(side - 1).members)
            fighters_.push_back({.player = id, .side = side, .seen = begin_});
    const auto teams = parties();
    for (const Fighter& fighter : fighters_) {
        Player* const player = service.player(fighter.player);
        setQuest(*player, true);
        // Each fighter is shown the opposing party: red gets index 1, which is blue, and blue gets
        // index 0.
        player->send(_PACKET_BROADCAST_ARENA_PARTY_MATCHINFO{.nArenaTeam = fighter.side,
                                                             .DuelPartyInfo = teams.at(fighter.side == red ? 1 : 0)});
    }
}

TeamMatch* TeamMatch::of(const Player& player) { return TeamArena::of(player.service).matchOf(player); }
std::unique_ptr<Zone> TeamMatch::makeZone(GameService& service)
{
    return std::make_unique<TeamMatchZone>(service, zone);
}

// The pointer stays valid for the life of the match, because fighters_ is filled in the
// constructor and not resized afterwards.
TeamMatch::Fighter* TeamMatch::find(uint32_t player)
{
    const auto found = std::ranges::find(fighters_, player, &Fighter::player);
    return found == fighters_.end() ? nullptr : &*found;
}

const TeamMatch::Fighter* TeamMatch::find(uint32_t player) const { return const_cast<TeamMatch*>(this)->find(player); }

int32_t TeamMatch::sideOf(const Player& player) const
{
    const Fighter* const fighter = find(player.record.dwPlayerID);
    // After the end, a fighter keeps the side while a result is waiting. Once it is delivered, the
    // side becomes 0, as for a stranger.
    return fighter && (state_ != State::Over || fighter->hasResult) ? fighter->side : 0;
}

BattlePlace TeamMatch::placeOf(const Player& player) const
{
    // Keeps players from being placed in the zone of a finished match.
    if (state_ == State::Over) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    return {.side = sideOf(player), .number = number_};
}

std::array<_PARTY_ARENA, 2> TeamMatch::parties() const
{
    const TeamArena& arena = TeamArena::of(service);
    return {arena.describe(teams_[0]), arena.describe(teams_[1])};
}

std::array<int32_t, 2> TeamMatch::kills() const
{
    std::array<int32_t, 2> kills{};
    for (const Fighter& fighter : fighters_) kills.at(fighter.side - 1) += fighter.kills;
    return kills;
}

/// Whether the player is connected, and in the zone of the match.
bool TeamMatch::isThere(const Fighter& fighter) const
{
    const Player* const player = service.loaded(fighter.player);
    // The instance number rules out players who are in another zone or another match.
    return player && player->connection && player->isInZone && player->ownDungeon == number_;
}

// update() refreshes seen every second while the fighter is present. Someone last seen at 100
// counts as gone once the clock has passed 160.
bool TeamMatch::hasLeft(const Fighter& fighter) const { return fighter.seen + timeout < Time::real(); }

template <WithFields Packet> void TeamMatch::send(const Packet& packet) const
{
    for (const Fighter& fighter : fighters_)
        if (isThere(fighter)) service.player(fighter.player)->send(packet);
}

void TeamMatch::setQuest(Player& player, bool has)
{
    _QUEST_DATA& place = player.record.QuestData[+eQUESTSLOT::QUESTSLOT_DUNGEON_1];
    place = {.nQuestID = quest, .eQuestState = eQUESTSTATE::QUESTSTATE_REGIST, .nCount = {zone}};
    if (!has) place.eQuestState = eQUESTSTATE::QUESTSTATE_CANCEL;
    // The cancelled quest has to be sent before the slot is emptied, since the packet still needs
    // the quest's id.
    player.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = place});
    if (!has) place = {};
}

// ---- Fight

void TeamMatch::ready(Player& player)
{
    if (Fighter* const fighter = find(player.record.dwPlayerID)) fighter->isReady = true;
}

/// Sends the teams to the other players of the match, if the player's id in the zone has changed during the fight.
void TeamMatch::returned(const Player& player)
{
    Fighter* const who = find(player.record.dwPlayerID);
    // The order of the tests matters: the exchange stores the new id only during the fight and for
    // a fighter. If 17 was stored and the player still has 17, nothing is sent; with 23, that is
    // stored and the others are told.
    if (state_ != State::Fight || !who || std::exchange(who->sequence, player.sequence) == player.sequence) return;
    const _PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO news{.nReturnCode = 1, .PartyInfo = parties()};
    for (const Fighter& fighter : fighters_)
        if (isThere(fighter) && fighter.player != player.record.dwPlayerID) service.player(fighter.player)->send(news);
}

void TeamMatch::start()
{
    state_ = State::Fight;
    // Until now begin_ held the creation time, used for the gathering limit. From here on it is
    // the start of the fight, from which the playing time is counted.
    begin_ = Time::real();
    healAll();
    // Remembers the ids announced to the teams, so that returned() can recognise a changed one.
    for (Fighter& fighter : fighters_)
        if (const Player* const player = service.loaded(fighter.player)) fighter.sequence = player->sequence;
    send(_PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO{.nReturnCode = 1, .PartyInfo = parties()});
    send(_PACKET_SEND_ARENA_START{.nZoneType = +eZONETYPE::ZONETYPE_ARENA_3VS3});
}

void TeamMatch::healAll() const
{
    // Does not ask for a connection, so a disconnected player whose character is still in this
    // instance is healed too.
    for (const Fighter& fighter : fighters_)
        if (Player* const player = service.loaded(fighter.player); player && player->ownDungeon == number_)
            player->recover();
}

void TeamMatch::struck(const Player& attacker, const Player& victim, int32_t lost)
{
    Fighter* const by = find(attacker.record.dwPlayerID);
    Fighter* const who = find(victim.record.dwPlayerID);
    // Damage counts only if both are fighters of this match; otherwise neither total changes.
    if (!by || !who) return;
    by->given += lost;
    who->taken += lost;
    send(_PACKET_BROADCAST_ARENA_PLAYER_POINT_UPDATE{.dwPlayerID = who->player, .nPoint = pointsForOthers(victim)});
}

/// Counts a kill. In a match of one against one, also heals the killer, since the victim revives with full health.
void TeamMatch::killed(const Player& victim, Player& killer)
{
    if (Fighter* const fighter = find(killer.record.dwPlayerID)) ++fighter->kills;
    if (Fighter* const fighter = find(victim.record.dwPlayerID)) ++fighter->deaths;
    if (fighters_.size() == 2) killer.recover();
}

bool TeamMatch::update()
{
    const double now = Time::real();
    // Calls within the same second return true, so that the caller keeps the match.
    if (now < nextSecond_) return true;
    nextSecond_ = now + 1;
    // Comes first, because the checks below rely on up-to-date times to decide who has left.
    for (Fighter& fighter : fighters_)
        if (isThere(fighter)) fighter.seen = now;
    // Starts as soon as everyone is ready, or without the missing ones after the limit: a match
    // created at 1000 starts at the first check past 1040. The first second of the fight is then
    // counted in the same call.
    if (state_ == State::Gathering &&
        (std::ranges::all_of(fighters_, &Fighter::isReady) || now > begin_ + untilTheyStart))
        start();
    if (state_ == State::Fight) countSecond();
    // A finished match is kept while at least one undelivered result belongs to a fighter who has
    // not timed out.
    return state_ != State::Over || std::ranges::any_of(fighters_, [this](const Fighter& fighter) {
               return fighter.hasResult && !hasLeft(fighter);
           });
}

void TeamMatch::countSecond()
{
    const double now = Time::real();
    _PACKET_SEND_ARENA_PLAYTIME time{.fPlayTime = static_cast<float>(now - begin_)};
    // Lists the absent fighters by their position in fighters_, leaving the entries of those
    // present untouched.
    for (size_t i = 0; i < fighters_.size(); ++i)
        if (!isThere(fighters_[i])) time.dwPlayerID.at(i) = fighters_[i].player;
    send(time);
    if (nextBlessing_ != 0 && now >= nextBlessing_) {
        // Has to be cleared before blessing() is called below, which otherwise returns 0.
        nextBlessing_ = 0;
        // Goes through the rows in turn and wraps around: with three rows the index runs 0, 1, 2,
        // 0. The list cannot be empty here, because nextBlessing_ becomes nonzero only after a
        // blessing was taken.
        blessing_ = (blessing_ + 1) % blessings_.size();
        send(_PACKET_SEND_CREATE_ARENA_BUFF{.nBuffID = blessing()});
    }
    // True if nobody of the other side remains. Absence shorter than the timeout does not end the
    // fight.
    const auto isAlone = [this](int32_t side) {
        return std::ranges::all_of(fighters_,
                                   [&](const Fighter& fighter) { return fighter.side == side || hasLeft(fighter); });
    };
    if (now >= begin_ + service.tables.mTableZone.Find(zone)->dwPlayTime || isAlone(red) || isAlone(blue)) end();
}

// ---- Blessing

int32_t TeamMatch::blessing() const
{
    return state_ == State::Fight && nextBlessing_ == 0 && !blessings_.empty() ? blessings_[blessing_]->dwID : 0;
}

// While a blessing is available, nextBlessing_ is 0 and the difference negative, so the result is
// limited to 0.
double TeamMatch::untilNextBlessing() const { return std::max(0.0, nextBlessing_ - Time::real()); }

void TeamMatch::takeBlessing(Player& player, int32_t id)
{
    if (id == 0 || id != blessing() || !player.isAlive()) throw Refusal{0}; // another player was faster
    constexpr int32_t forTheTeam = 2;
    const _TABLE_ARENA2_BUFF& row = *blessings_[blessing_];
    // From this line on, blessing() returns 0, so a second player asking for the same id is
    // refused. blessing_ keeps its index until countSecond() moves on, and row stays the one that
    // was taken.
    nextBlessing_ = Time::real() + betweenBlessings;
    for (const Fighter& fighter : fighters_) {
        const bool isMeant = fighter.player == player.record.dwPlayerID ||
                             (row.dwbuff_useTarger == forTheTeam && fighter.side == sideOf(player));
        if (isMeant && isThere(fighter))
            player.zone().restartAura(service.player(fighter.player)->sequence, row.dwbuff_aura, row.dwbuff_auratime);
    }
    send(_PACKET_SEND_GET_ARENA_BUFF{.nBuffTableID = id,
                                     .nPlayerID = static_cast<int32_t>(player.record.dwPlayerID),
                                     .nTime = static_cast<int32_t>(betweenBlessings)});
}

// ---- End

void TeamMatch::end()
{
    // Set first, which ends attacks and entry to the zone before anything is settled.
    state_ = State::Over;
    healAll(); // before players return to the field
    const auto [redKills, blueKills] = kills();
    const auto isGone = [this](int32_t side) {
        return std::ranges::all_of(fighters_,
                                   [&](const Fighter& fighter) { return fighter.side != side || hasLeft(fighter); });
    };
    int32_t winner = redKills == blueKills ? 0 : redKills > blueKills ? red : blue;
    // A side that has left entirely loses whatever the score: red leading 5 to 2 still loses to
    // blue if all of red is gone. If both sides are gone, the kills decide.
    if (isGone(red) != isGone(blue)) winner = isGone(red) ? blue : red;
    // Calculated before the loop, so that whatever countTeamFight() changes for one fighter cannot
    // shift the comparison for the next.
    const std::array before{pointsOf(service, teams_[0]), pointsOf(service, teams_[1])};
    for (Fighter& fighter : fighters_) {
        Player* const player = service.player(fighter.player);
        if (!player) continue;
        const bool isOutWin = winner == fighter.side && isGone(red + blue - winner);
        // Leaving is tested first, so a fighter who left loses even if the rest of the team wins.
        const eGAME_RESULT result = hasLeft(fighter)         ? eGAME_RESULT::eGAME_LOSE
                                    : winner == 0            ? eGAME_RESULT::eGAME_DREW
                                    : winner != fighter.side ? eGAME_RESULT::eGAME_LOSE
                                    : isOutWin               ? eGAME_RESULT::eGAME_OUTWIN
                                                             : eGAME_RESULT::eGAME_WIN;
        // Lead of the fighter's own team in average points. With 1200 for red and 1100 for blue,
        // red fighters get 100 and blue fighters -100.
        const int32_t ahead = before.at(fighter.side - 1) - before.at(red + blue - fighter.side - 1);
        const ArenaLogLeagueData fight{.killcount = fighter.kills,
                                       .diecount = fighter.deaths,
                                       .givedamage = fighter.given,
                                       .getdamage = fighter.taken};
        countTeamFight(*player, result, ahead, fight);
        if (hasLeft(fighter)) punish(*player);
        // Without a waiting result, tellResult() skips those who left, and so does not remove the
        // quest that punish() relies on.
        fighter.hasResult = !hasLeft(fighter);
        fighter.result = {.nReturnCode = 1, .nResult = +result};
    }
    for (const ArenaParty& team : teams_) TeamArena::of(service).dissolve(team.id);
    TeamArena::of(service).rank();
    // Results go out after every fighter has been counted, because the table sent with them shows
    // the records of all.
    for (const Fighter& fighter : fighters_)
        if (isThere(fighter)) tellResult(*service.player(fighter.player));
}

void TeamMatch::tellResult(Player& player)
{
    Fighter* const fighter = find(player.record.dwPlayerID);
    // The exchange makes delivery happen once, even though both end() and a later request can lead
    // here.
    if (state_ != State::Over || !fighter || !std::exchange(fighter->hasResult, false)) return;
    fighter->result.nArenaPoint = player.point(ePOINT::ARENAPOINT);
    fighter->result.ArenaData = teamRecord(player);
    player.send(_PACKET_SEND_ARENA_TEAM_RESULT{.ArenaData = table()});
    player.send(fighter->result);
    setQuest(player, false);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_ARENA_3VS3_END, 0);
}

std::array<_ARENA_DATA, 6> TeamMatch::table() const
{
    std::array<_ARENA_DATA, 6> table;
    size_t place = 0;
    for (const Fighter& fighter : fighters_) {
        Player* const player = service.player(fighter.player);
        if (!player) continue;
        // The reference points to the copy in the table, so the counts of this match are written
        // there and not into the player's record. Fighters who cannot be found leave no gap, as
        // place advances only for written lines.
        _ARENA_DATA& line = table.at(place++) = teamRecord(*player);
        line.nKillCount = fighter.kills;
        line.nDieCount = fighter.deaths;
        line.nGiveDamage = fighter.given;
        line.nGetDamage = fighter.taken;
    }
    return table;
}

/// Applies the penalty for leaving a match. After repeated leaving, the player has to wait up to longestPenalty before the next
/// search for a match. Keeps the quest of setQuest(), without which clients do not announce the penalty.
void TeamMatch::punish(Player& player) const
{
    _DATETIME& last = player.record.DateTime[+eDATETIME::DATETIME_ARENA_PENALTY];
    // The stored date is the end of the last waiting time, and the counter starts over once seven
    // days have passed since then.
    if (!last.nDate || service.now() > GetDateTime(last) + TimeSpan::days(7)) player.point(ePOINT::PENALTY) = 0;
    const int32_t times = ++player.point(ePOINT::PENALTY);
    ++teamRecord(player).nPenaltyCount;
    // The first departure costs no waiting time, the second five minutes, and the third and later
    // ones the longest penalty.
    const TimeSpan wait = times < 2 ? TimeSpan() : times == 2 ? TimeSpan::minutes(5) : longestPenalty;
    SetDateTime(last, service.now() + wait);
}
} // namespace server
