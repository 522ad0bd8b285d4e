/*
 * Runs a daily battle between two sides, from gathering through the fight to its end. update()
 * advances the state by the service clock about once a second, and a boss's death in hurt() can
 * end the fight early. Both routes meet in end(), which rewards the fighters still present and
 * stores their results for when they enter again. The free functions at the end choose a player's
 * side, start position and facing.
 */
#include "server/world/BattleZone.h"

#include "engine/Math.h"
#include "engine/Time.h"
#include "net/protocol/packets/World.h"
#include "server/features/arena/TeamMatch.h"
#include "server/features/guild/GuildWar.h"
#include "server/features/items/Rewards.h"
#include "server/GameService.h"
#include "server/world/Terrain.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/Periods.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <cmath>

namespace server
{
// The zone keeps references to its row and schedule, so both must outlive it, and the schedule id
// must exist in the table.
BattleZone::BattleZone(GameService& service, const _TABLE_ZONE& row)
    : Zone(service, row.dwID), row_(row), hours_(*service.tables.mTableSchedule.Find(row.dwScheduleId)),
      day_(service.now().date())
{
}

void BattleZone::prepare()
{
    state_ = State::Gathering;
    // Without the new date, update() would reset the zone again every second.
    day_ = service.now().date();
    fighters.clear();
    results_.clear();
    send(_PACKET_BROADCAST_ARENA_EXIT{}); // players who stayed have no side yet
    removeCreatures();
    spawnWave(0);
    for (const auto& [sequence, creature] : creatures) show(creature);
}

// Adds an entry on first use, with the side the player has at that moment. The reference points
// into a vector, so do not keep it across a call that may add another fighter.
BattleZone::Fighter& BattleZone::fighter(const Player& player)
{
    const auto found = std::ranges::find(fighters, player.record.dwPlayerID, &Fighter::player);
    if (found != fighters.end()) return *found;
    return fighters.emplace_back(player.record.dwPlayerID, player.record.nClassify);
}

void BattleZone::enter(Player& player)
{
    // Read before Zone::enter() so that it describes the player on arrival. Someone already in the
    // zone does not get the messages below again.
    const bool isBackOnItsFeet = player.isInZone;
    Zone::enter(player);
    if (isBackOnItsFeet) return;
    fighter(player);
    tellTime(player);
    if (state_ == State::Fight) player.send(_PACKET_SEND_ARENA_START{.nZoneType = +row_.dwZoneType});
    // Only shows the stored result again. The goods were handed over in end().
    if (const auto known = results_.find(player.record.dwPlayerID); known != results_.end()) {
        player.send(known->second.result);
        player.send(*known->second.reward);
    }
}

void BattleZone::update()
{
    Zone::update();
    if (Time::real() < nextSecond_) return;
    nextSecond_ = Time::real() + 1;
    const DateTime now = service.now();
    // One pass can go through several states. With a fight from 20:00 to 20:30 and a zone still
    // gathering at 21:00, start() runs and end(0) follows at once, a draw.
    if (now.date() != day_) prepare();
    if (state_ == State::Gathering && now.timeOfDay() >= sinceMidnight(hours_.dwopendaytime1)) start();
    if (state_ == State::Fight && now.timeOfDay() >= sinceMidnight(hours_.dwendtime1)) end(0);
    if (state_ == State::Over) return;
    if (state_ == State::Fight) aggroNearby();
    for (Player* player : players()) tellTime(*player);
}

/// Starts the fight. A boss's health grows with the number and strength of its enemies, so that its side has time to defend it.
void BattleZone::start()
{
    constexpr float blows = 150; // hits of each enemy that the boss withstands
    state_ = State::Fight;
    for (auto& [sequence, boss] : creatures) {
        if (!isBoss(boss.row->dwGrade)) continue;
        float health = 0;
        // Three enemies with a maximum attack of 200 add up to 3 * 150 * 200 = 90000 health.
        // Players who arrive later do not raise it.
        for (const Player* player : players())
            if (isEnemy(boss, *player)) health += blows * player->record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX];
        replace(boss, *boss.row); // makes clients reload its abilities
        float& most = boss.abilities[+eABILITY::HEALTH_POINT];
        // The sum can only raise the maximum, so a boss without enemies in the zone keeps its
        // health.
        most = std::max(most, std::round(health));
        boss.points[0] = static_cast<int32_t>(most);
    }
    send(_PACKET_SEND_ARENA_START{.nZoneType = +row_.dwZoneType});
}

/// Sends the seconds since the gathering or the fight began.
void BattleZone::tellTime(Player& player) const
{
    // If gathering opens at 20:00 and the fight at 20:10, players are told 240 seconds at 20:04
    // and 120 seconds at 20:12.
    const int32_t since = state_ == State::Gathering ? hours_.dwopentime : hours_.dwopendaytime1;
    const double seconds = (service.now().timeOfDay() - sinceMidnight(since)).totalSeconds();
    player.send(_PACKET_SEND_ARENA_PLAYTIME{.fPlayTime = static_cast<float>(std::max(0.0, seconds)),
                                            .dwPlayerID = player.record.dwPlayerID});
}

// ---- Permitted attacks

bool BattleZone::mayAttack(const Player& attacker, const Player& victim) const
{
    return state_ == State::Fight && attacker.record.nClassify != victim.record.nClassify;
}

bool BattleZone::mayAttack(const Player& attacker, const Creature& victim) const
{
    return state_ == State::Fight && Zone::mayAttack(attacker, victim) && isEnemy(victim, attacker);
}

bool BattleZone::isEnemy(const Creature& creature, const Player& player) const
{
    // A creature whose force is neither 1 nor 2 is an enemy of both sides.
    return creature.row->dwClassifyForce != player.record.nClassify;
}

void BattleZone::murdered(Player& victim, Player& killer)
{
    tellDeath(victim, killer);
    // Each reference is used within its own statement, because the next call may move the vector.
    // killed() runs last and finds both counts updated.
    ++fighter(killer).kills;
    ++fighter(victim).deaths;
    killed(victim, killer);
}

void BattleZone::tellDeath(const Player& victim, const Player& killer)
{
    send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = killer.sequence,
                                        .nDeadID = victim.sequence,
                                        .szNickName = killer.record.szNickName,
                                        .szMunpaName = killer.record.MunpaData.szMunpaName.view()});
}

void BattleZone::hurt(Creature& creature, int32_t lost, Player& attacker)
{
    Zone::hurt(creature, lost, attacker);
    if (creature.isAlive()) return;
    // Runs before end() changes the state and hands out rewards.
    felled(creature, attacker);
    if (isBoss(creature.row->dwGrade)) end(attacker.record.nClassify);
}

void BattleZone::felled(const Creature&, Player&) {}
void BattleZone::killed(const Player&, Player&) {}

// ---- End of the battle

void BattleZone::end(int32_t winner)
{
    // Both the clock and a boss's death lead here. Without this check, a second call would reward
    // the fighters twice.
    if (state_ == State::Over) return;
    state_ = State::Over;
    for (const Fighter& each : fighters) {
        Player* const player = service.loaded(each.player);
        if (!player || player->record.Pos.nZone != id || &player->zone() != this) continue; // has left the zone
        // Must be copied before resultOf() hands over the goods, as the gained counts are worked
        // out against it.
        const ItemSlots before = player->record.ItemData;
        const Result& result = results_[each.player] = resultOf(*player, winner);
        player->send(result.result);
        player->send(*result.reward);
        // Changes the stored packet after the first send, for players who enter again.
        result.reward->RewardData = withGainedCounts(result.reward->RewardData, before);
    }
    for (auto& [sequence, creature] : creatures) { // stop all creatures
        creature.target = 0;
        creature.blow.reset();
        // An infinite time never comes, so the creatures stay idle until prepare() removes them.
        creature.next = INFINITY;
    }
    ended(winner);
}

/// Gives the player the rewards: only the first one unless the player's side has won. Returns the result for the client.
BattleZone::Result BattleZone::resultOf(Player& player, int32_t winner) const
{
    const bool hasWon = winner != 0 && player.record.nClassify == winner;
    std::vector<Reward> goods;
    for (const _REWARD_INFO& reward : row_.clear_reward) {
        const auto* const row = service.tables.mTableDungeonReward.Find(reward.dwIndex);
        if (row) goods.push_back({itemFor(player.creature(), row->dwClassDungeonItem), reward.dwValue});
        // Losers, and everyone in a draw, stop after the first entry even if its index has no row.
        // With three valid entries, a winner gets three goods and the others one.
        if (!hasWon) break;
    }
    const Gains gains(player);
    const _REWARD_DATA given = handOverOrMail(player, goods, row_.szZonename);
    gains.tell(given.ItemData);
    // Counts for losers too, and comes before DungeonData is copied into the packet below.
    Dungeons(player).countClear(row_);
    Result result;
    result.result.nReturnCode = 1;
    result.result.nResult = +(winner == 0 ? eGAME_RESULT::eGAME_DREW
                              : hasWon    ? eGAME_RESULT::eGAME_WIN
                                          : eGAME_RESULT::eGAME_LOSE);
    result.reward = std::make_shared<_PACKET_BROADCAST_DUNGEON_CLEAR>();
    result.reward->nDungeonID = id;
    result.reward->nClearTime =
        static_cast<int32_t>((service.now().timeOfDay() - sinceMidnight(hours_.dwopendaytime1)).totalSeconds());
    result.reward->RewardData = given;
    result.reward->DungeonData = player.record.DungeonData;
    return result;
}

// ---- Entry

BattlePlace battleFor(const Player& player, const _TABLE_ZONE& zone)
{
    if (zone.dwZoneType == eZONETYPE::ZONETYPE_ARENA_3VS3) {
        const TeamMatch* const match = TeamMatch::of(player);
        if (!match) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
        return match->placeOf(player);
    }
    const bool isForFactions = zone.dwZoneType == eZONETYPE::ZONETYPE_FACTION_DUNGEON;
    if (!isForFactions && zone.dwZoneType != eZONETYPE::ZONETYPE_MUNPA_BATTLE) return {};
    const auto* const hours = player.service.tables.mTableSchedule.Find(zone.dwScheduleId);
    const TimeSpan now = player.service.now().timeOfDay();
    // Entry includes the opening time but not the start of the fight: with 20:00 and 20:10, a
    // player at exactly 20:10 is refused.
    if (!hours || now < sinceMidnight(hours->dwopentime) || now >= sinceMidnight(hours->dwopendaytime1))
        throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    return isForFactions ? BattlePlace{.side = +player.record.eFaction} : GuildWar::placeOf(player);
}

_VECTOR3 startOf(const Player& player, int32_t zone)
{
    GameService& service = player.service;
    const auto places = service.tables.Query("dwZone_Number = {0} and dwTyoe = {1}", service.tables.mTableRegen, zone,
                                             player.record.nClassify);
    if (places.empty()) return service.terrain->entryOf(zone);
    // Spread players around the start.
    const float around = static_cast<float>(player.record.dwPlayerID) * 2.4f;
    const float aside = places[0]->dwradius;
    return service.terrain->onGround(zone, places[0]->fcoordinatex + std::sin(around) * aside,
                                     places[0]->fcoordinatez + std::cos(around) * aside);
}

// Works from the recorded position, which must already be the one in the new zone. The direction
// is level, and the current facing is kept if the other side has no start there.
_VECTOR3 towardsOpponents(const Player& player)
{
    const auto& [zone, place, face] = player.record.Pos;
    const auto theirs =
        player.service.tables.Query("dwZone_Number = {0} and dwTyoe = {1}", player.service.tables.mTableRegen, zone,
                                    player.record.nClassify == 1 ? 2 : 1);
    if (theirs.empty()) return face;
    const Vec3 way{theirs[0]->fcoordinatex - place.x, 0, theirs[0]->fcoordinatez - place.z}, ahead = way.normalized();
    return {ahead.x, ahead.y, ahead.z};
}
} // namespace server
