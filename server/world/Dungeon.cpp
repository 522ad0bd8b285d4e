/*
 * Runs one dungeon instance as a small state machine over Fight, Pause, Won and Lost. update()
 * drives it: it ends pauses with the next wave or the victory, and about once a second it lets
 * countSecond() advance the play time, the grade and the time limit. fell() does not end a wave
 * itself but sets Pause and nextStep_, which a later update() picks up. win() settles the grade
 * before it rewards the visitors, and keeps their result packets in results_ so that enter() can
 * send them again to a returning player.
 */
#include "server/world/Dungeon.h"

#include "engine/Time.h"
#include "net/protocol/packets/World.h"
#include "player/Progress.h"
#include "server/features/arena/TeamMatch.h"
#include "server/features/guild/FactionBattle.h"
#include "server/features/guild/GuildBattle.h"
#include "server/features/guild/GuildDungeon.h"
#include "server/features/guild/Manors.h"
#include "server/features/quests/Quests.h"
#include "server/GameService.h"
#include "server/world/Dungeons.h"
#include "server/world/GiantsGrave.h"
#include "server/world/HuntingGround.h"
#include "server/world/PartyDungeons.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>

namespace server
{
using enum eZONETYPE;

namespace
{
constexpr double beforeTheNextWave = 2;
constexpr double beforeTheResult = 0.3; // effects of the last kill are shown first

// Plants to gather are creatures, too. Without this test they would keep a wave from ending and
// count as kills.
bool isMonster(const Creature& creature) { return creature.row->dwType == eCREATURETYPE::MONSTER; }
} // namespace

std::unique_ptr<Zone> makeDungeon(GameService& service, const _TABLE_ZONE& row)
{
    switch (row.dwZoneType) {
    case ZONETYPE_PARTY_DUNGEON:
    case ZONETYPE_PARTY_RAID_DUNGEON: return std::make_unique<PartyDungeon>(service, row);
    case ZONETYPE_PARTY_DEFENCE_DUNGEON: return std::make_unique<GateDungeon>(service, row);
    case ZONETYPE_PARTY_OFFENCE_DUNGEON: return std::make_unique<FortDungeon>(service, row);
    case ZONETYPE_SKULL_DUNGEON: return std::make_unique<GiantsGrave>(service, row);
    case ZONETYPE_MUNPA_DUNGEON: return std::make_unique<GuildDungeon>(service, row);
    case ZONETYPE_FACTION_DUNGEON: return std::make_unique<FactionBattle>(service, row);
    case ZONETYPE_MUNPA_BATTLE: return std::make_unique<GuildBattle>(service, row);
    case ZONETYPE_ARENA_3VS3: return TeamMatch::makeZone(service);
    // This is a plain Zone, so callers must not assume that the returned zone is a Dungeon.
    case ZONETYPE_ARENA: return std::make_unique<Zone>(service, row.dwID);
    case ZONETYPE_VIP_DUNGEON: return std::make_unique<HuntingGround>(service, row);
    case ZONETYPE_MUNPA_TOWN: return makeManorZone(service, row.dwID);
    // Elite and gathering dungeons end up here as well. Dungeon treats them specially by their
    // zone type, in countSecond() and through Dungeons::isMeasured().
    default: return std::make_unique<Dungeon>(service, row);
    }
}

Dungeon::Dungeon(GameService& service, const _TABLE_ZONE& row, bool waits) : Zone(service, row.dwID), row_(row)
{
    // The number of waves is the highest wave number among the zone's places. Places with the
    // waves 1, 1 and 3 give 3; if no place has a wave above 0, waves_ stays 0 and fell() never
    // ends the dungeon.
    for (const auto* place : service.tables.Query("nZone_Number = {0}", service.tables.mTablePosition, id))
        waves_ = std::max(waves_, place->wave);
    // With wave_ and nextStep_ still 0, the pause is over at once: unless a subclass moves
    // nextStep_, the first update() with a player inside starts wave 1.
    if (waits)
        state_ = State::Pause;
    else if (waves_)
        spawnWave(wave_ = 1);
}

void Dungeon::enter(Player& player)
{
    // Must be read before Zone::enter() puts the player into the zone.
    const bool isBackOnItsFeet = player.isInZone; // revived players join again, too
    Zone::enter(player);
    if (isBackOnItsFeet) return;
    // After a time without players, nextSecond_ lies in the past, and the next update() would
    // count a second at once. For example, 50 becomes 81 for a player who enters at 80.
    nextSecond_ = std::max(nextSecond_, Time::real() + 1);
    constexpr int32_t allWaysAreOpen = 10;
    // Nothing is sent while the first wave is still waiting; startNextWave() announces it later.
    if (wave_ || !waves_)
        player.send(_PACKET_BROADCAST_DUNGEON_WAVE{.nDungeonID = id, .nWaveCount = waves_ ? wave_ : allWaysAreOpen});
    tellProgress(player);
    if (grade_ >= 0) player.send(rank());
    if (state_ == State::Lost) sendOut(player);
    // The player has missed the victory, for example through a lost connection, or has come back
    // after it.
    if (const auto result = results_.find(player.record.dwPlayerID); result != results_.end())
        player.send(*result->second);
}

void Dungeon::update()
{
    Zone::update();
    // Without players, pauses do not end and no seconds are counted.
    if (players().empty() || isOver()) return;
    // With three waves, the pauses after waves 1 and 2 lead to the next wave, and the one after
    // wave 3 to the victory.
    if (state_ == State::Pause && Time::real() >= nextStep_) wave_ < waves_ ? startNextWave() : win();
    const double now = Time::real();
    // Checks isOver() again, since win() may have just been called above.
    if (isOver() || now < nextSecond_) return;
    // Adding 1 to the planned time avoids drift: 50 becomes 51 even if the update comes at 50.1.
    // At 58 it becomes 58, which drops the missed seconds instead of counting them one after
    // another.
    nextSecond_ = std::max(nextSecond_ + 1, now); // time stopped while the dungeon was empty
    aggroNearby();
    countSecond();
}

std::vector<Player*> Dungeon::visitors() const
{
    std::vector<Player*> visitors;
    // The id alone does not identify the instance, hence the comparison of the addresses. zone()
    // is asked only for players whose record names this zone.
    for (Player* const player : service.loaded())
        if (player->record.Pos.nZone == id && &player->zone() == this) visitors.push_back(player);
    return visitors;
}

// ---- Waves

int32_t Dungeon::monsters() const
{
    return static_cast<int32_t>(std::ranges::count_if(
        creatures, [](const auto& entry) { return isMonster(entry.second) && entry.second.isAlive(); }));
}

int32_t Dungeon::bosses() const
{
    return static_cast<int32_t>(std::ranges::count_if(
        creatures, [](const auto& entry) { return isBoss(entry.second.row->dwGrade) && entry.second.isAlive(); }));
}

void Dungeon::startNextWave()
{
    // Also leaves Won or Lost, which GiantsGrave::startDay() uses to start over after setting
    // wave_ to 0.
    state_ = State::Fight;
    spawnWave(++wave_);
    send(_PACKET_BROADCAST_DUNGEON_WAVE{.nDungeonID = id, .nWaveCount = wave_});
    // Players inside have to be shown the new creatures. Those left from earlier waves are
    // skipped.
    for (const auto& [sequence, creature] : creatures)
        if (creature.place->wave == wave_) show(creature);
}

void Dungeon::fell(const Creature& creature)
{
    if (!isMonster(creature)) return;
    // Counts before the checks below, since the grade also needs kills made during a pause or in a
    // dungeon without waves.
    ++kills_;
    // A wave ends when no monster is left. The last wave also ends with the death of its last
    // boss: with one boss and four guards, killing the boss is enough, while killing a guard first
    // changes nothing. With two bosses, the first death leaves bosses() at 1 and the fight goes
    // on.
    const bool isLast = wave_ == waves_;
    if (!waves_ || state_ != State::Fight ||
        (monsters() > 0 && !(isLast && isBoss(creature.row->dwGrade) && bosses() == 0)))
        return;
    state_ = State::Pause;
    nextStep_ = Time::real() + (isLast ? beforeTheResult : beforeTheNextWave);
}

// ---- Time and grade

void Dungeon::countSecond()
{
    ++seconds_;
    for (Player* player : players()) {
        // Unlike useTimes(), this does not send out players whose time is used up. The test of
        // left() keeps the used time from growing beyond the limit.
        if (row_.dwZoneType == ZONETYPE_ELITE_DUNGEON && Dungeons(*player).left(row_) > 0) Dungeons(*player).use(row_);
        tellProgress(*player);
    }
    if (std::exchange(grade_, grade()) != grade_) send(rank());
    // A play time of 0 means no limit. In measured dungeons the limit applies to the player's day
    // and not to the instance. The comparison is >= because the time may run out during a pause;
    // the dungeon is then lost at the first count after the next wave has started.
    const bool isTimeUp = row_.dwPlayTime && seconds_ >= row_.dwPlayTime && !Dungeons::isMeasured(row_);
    if (isTimeUp && state_ == State::Fight) lose(); // unless the last monster has just died
}

void Dungeon::useTimes()
{
    for (Player* player : players()) {
        Dungeons visits(*player);
        // Skipping these players also keeps the packet from being repeated: with one second left,
        // use() brings it to 0 and the player is told once.
        if (visits.left(row_) == 0) continue; // the player is already leaving
        visits.use(row_);
        if (visits.left(row_) == 0) sendOut(*player);
    }
}

void Dungeon::sendOut(Player& player) const
{
    // Does not move the player, so callers can loop over players() meanwhile.
    player.send(_PACKET_BROADCAST_DUNGEON_TIMEOUT{.nDungeonID = id, .DungeonData = player.record.DungeonData});
}

void Dungeon::tellProgress(Player& player) const
{
    // In measured dungeons nPlayTime is the player's own used amount, which may be items instead
    // of seconds. Elsewhere it is the time of the instance.
    const _DUNGEON_DATA record = Dungeons(player).in(row_);
    player.send(_PACKET_BROADCAST_DUNGEON_PLAY{.nDungeonID = id,
                                               .nPlayTime = Dungeons::isMeasured(row_) ? record.nClearTime : seconds_,
                                               .nClearCount = record.nClearCount,
                                               .nNPCCount = monsters()});
}

/// Returns the grade for the time and the kills so far. -1: none.
int32_t Dungeon::grade() const
{
    const _TABLE_CLEAR* const rules =
        row_.dwClearTypereward1 ? service.tables.mTableClear.Find(row_.dwClearTypereward1) : nullptr;
    if (!rules) return -1;
    int32_t byTime = 0, byKills = 0, grade = -1;
    // The best bracket reached counts, whatever the order of the columns.
    for (const auto& [most, points] : {std::pair(rules->dwTime1, rules->dwTimePoint1),
                                       {rules->dwTime2, rules->dwTimePoint2},
                                       {rules->dwTime3, rules->dwTimePoint3}})
        if (seconds_ <= most) byTime = std::max(byTime, points);
    for (const auto& [least, points] : {std::pair(rules->dwMon_Kill1, rules->dwMon_KillPoint1),
                                        {rules->dwMon_Kill2, rules->dwMon_KillPoint2},
                                        {rules->dwMon_Kill3, rules->dwMon_KillPoint3},
                                        {rules->dwMon_Kill4, rules->dwMon_KillPoint4},
                                        {rules->dwMon_Kill5, rules->dwMon_KillPoint5},
                                        {rules->dwMon_Kill6, rules->dwMon_KillPoint6}})
        if (kills_ >= least) byKills = std::max(byKills, points);
    // Each threshold reached raises the grade by one, from -1 up to 5. With the thresholds 0, 20,
    // 40, 60, 80 and 100, 30 points for time and 35 for kills reach four of them: grade 3.
    for (const int32_t least : {rules->dwTotal1_point1, rules->dwTotal2_point1, rules->dwTotal3_point1,
                                rules->dwTotal4_point1, rules->dwTotal5_point1, rules->dwTotal6_point1})
        if (byTime + byKills >= least) ++grade;
    return grade;
}

_PACKET_BROADCAST_DUNGEON_RANK Dungeon::rank() const
{
    return {.nDungeonID = id, .nKillCount = kills_, .nPlayTime = seconds_, .nClearRank = grade_};
}

// ---- End of the dungeon

void Dungeon::win()
{
    state_ = State::Won;
    // Kills since the last full second are not in grade_ yet, and the rewards depend on it.
    grade_ = grade();
    // Comes before tellProgress(), which reports the number of living monsters.
    removeCreatures();
    for (Player* player : players()) tellProgress(*player);
    for (Player* player : visitors()) {
        reward(*player);
        player->recover(); // the next dungeon starts with full health
    }
}

void Dungeon::lose()
{
    state_ = State::Lost;
    removeCreatures();
    for (Player* player : players()) sendOut(*player);
}

std::vector<Reward> Dungeon::goodsFor(const Player& player) const
{
    std::vector<Reward> goods;
    // Skips index 0 and indexes without a row. The item depends on the player's class.
    const auto add = [&](int32_t index, int32_t count) {
        const _TABLE_DUNGEON_REWARD* const row = index ? service.tables.mTableDungeonReward.Find(index) : nullptr;
        if (row) goods.push_back({itemFor(player.creature(), row->dwClassDungeonItem), count});
    };
    if (!hasFirstVictory(row_.dwZoneType) || !HasWonToday(player.record, service.tables))
        for (const _REWARD_INFO& reward : row_.clear_reward) add(reward.dwIndex, reward.dwValue);
    if (grade_ < 0) {
        for (const _REWARD_INFO& reward : row_.dungeon_reward) add(reward.dwIndex, reward.dwValue);
        return goods;
    }
    // Needs no check for null: grade_ is 0 or more only if grade() has found this row.
    const _TABLE_CLEAR& r = *service.tables.mTableClear.Find(row_.dwClearTypereward1);
    // One line per grade. The columns count from 1, so grade 3 uses dwReward4. The first reward of
    // each grade comes from r.reward instead.
    const _REWARD_INFO others[][3] = {{{r.dwReward1_Id2, r.dwReward1_value2},
                                       {r.dwReward1_Id3, r.dwReward1_value3},
                                       {r.dwReward1_Id4, r.dwReward1_value4}},
                                      {{r.dwReward2_Id2, r.dwReward2_value2},
                                       {r.dwReward2_Id3, r.dwReward2_value3},
                                       {r.dwReward2_Id4, r.dwReward2_value4}},
                                      {{r.dwReward3_Id2, r.dwReward3_value2},
                                       {r.dwReward3_Id3, r.dwReward3_value3},
                                       {r.dwReward3_Id4, r.dwReward3_value4}},
                                      {{r.dwReward4_Id2, r.dwReward4_value2},
                                       {r.dwReward4_Id3, r.dwReward4_value3},
                                       {r.dwReward4_Id4, r.dwReward4_value4}},
                                      {{r.dwReward5_Id2, r.dwReward5_value2},
                                       {r.dwReward5_Id3, r.dwReward5_value3},
                                       {r.dwReward5_Id4, r.dwReward5_value4}},
                                      {{r.dwReward6_Id2, r.dwReward6_value2},
                                       {r.dwReward6_Id3, r.dwReward6_value3},
                                       {r.dwReward6_Id4, r.dwReward6_value4}}};
    add(r.reward[grade_].dwIndex, r.reward[grade_].dwValue);
    for (const _REWARD_INFO& reward : others[grade_]) add(reward.dwIndex, reward.dwValue);
    return goods;
}

void Dungeon::reward(Player& player)
{
    Quests(player).renew(); // the daily reset may be due
    // Copied before the goods arrive, as withGainedCounts() below compares with it.
    const ItemSlots before = player.record.ItemData;
    const Gains gains(player);
    const _REWARD_DATA given = handOverOrMail(player, goodsFor(player), row_.szZonename);
    gains.tell(given.ItemData);
    Dungeons(player).countClear(row_);
    const auto result = std::make_shared<_PACKET_BROADCAST_DUNGEON_CLEAR>();
    result->nDungeonID = id;
    result->nClearTime = seconds_;
    result->nKillCount = kills_;
    result->nClearRank = std::max(0, grade_);
    result->RewardData = given;
    // Taken after countClear(), so it includes this victory.
    result->DungeonData = player.record.DungeonData;
    player.send(*result);
    // The stored packet differs from the one just sent: its rewards are worked out from the slots
    // before the handover.
    result->RewardData = withGainedCounts(given, before);
    results_[player.record.dwPlayerID] = result;
}
} // namespace server
