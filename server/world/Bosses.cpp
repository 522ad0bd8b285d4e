// Bosses: spawn times, damage ranking and rewards.

#include "server/world/Bosses.h"

#include "engine/Time.h"
#include "net/protocol/packets/World.h"
#include "server/GameService.h"
#include "server/player/Periods.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <cmath>

namespace server
{
namespace
{
/// Returns the players in `damageOf` with rank and share of the damage, highest damage first. Omits deleted players.
std::vector<_BOSS_DAMAGE_DATA> ranking(const GameService& service, const std::map<uint32_t, int32_t>& damageOf)
{
    int64_t total = 0;
    std::vector<_BOSS_DAMAGE_DATA> all;
    for (const auto& [id, damage] : damageOf) {
        const Character* const character = service.character(id);
        if (!character) continue;
        total += damage;
        all.push_back({.nPlayerID = static_cast<int32_t>(id), .szNickName = character->name, .nDamage = damage});
    }
    std::ranges::stable_sort(all, std::greater(), &_BOSS_DAMAGE_DATA::nDamage);
    for (int32_t rank = 1; _BOSS_DAMAGE_DATA & entry : all) {
        entry.nRank = rank++;
        entry.nPer = static_cast<int32_t>(int64_t(entry.nDamage) * 100 / std::max<int64_t>(total, 1));
    }
    return all;
}

bool isOfField(const Creature& boss)
{
    return boss.row->dwGrade == +eNPC_GRADE::eNPC_GRADE_FIELD_BOSS ||
           boss.row->dwGrade == +eNPC_GRADE::eNPC_GRADE_WORLD_BOSS;
}

bool isField(GameService& service, int32_t zone)
{
    const _TABLE_ZONE* const row = service.tables.mTableZone.Find(zone);
    return row && row->dwZoneType == eZONETYPE::ZONETYPE_FIELD;
}
} // namespace

// ---- Spawn times

/// Schedules the creature's next spawn if its spawn point belongs to a field boss, which has fixed hours. Returns false for
/// other spawn points.
bool Zone::setNextHour(Creature& creature, DateTime since) const
{
    // Search by the original creature: in a hunting ground, a field boss replaces others.
    const auto bosses =
        service.tables.Query("dwMonsterIndex = {0}", service.tables.mTableAdventMonster, creature.place->npcID1);
    if (bosses.empty()) return false;
    creature.next = Time::real();
    creature.respawnAt = bosses.front()->NextTime(since);
    return true;
}

void Zone::scheduleRespawn(Creature& creature)
{
    const int32_t seconds = creature.place->Regen_time;
    if (!setNextHour(creature, service.now())) creature.next = seconds > 0 ? Time::real() + seconds : INFINITY;
}

bool Zone::isThere(const Creature& creature) const
{
    constexpr TimeSpan betweenVisits = TimeSpan::days(7); // longest interval between spawns
    return creature.isAlive() ||
           (Time::real() >= creature.next && !goesOn(service.now(), creature.respawnAt, betweenVisits));
}

std::vector<BossAtHome> findBosses(GameService& service, int32_t boss, int32_t channel)
{
    std::vector<BossAtHome> found;
    for (const auto* place : service.tables.Query("npcID1 = {0}", service.tables.mTablePosition, boss)) {
        const Zone& zone = service.zone(place->nZone_Number, channel);
        for (const auto& [sequence, creature] : zone.creatures)
            if (creature.row->dwID == boss && creature.place == place) found.push_back({zone, creature});
    }
    return found;
}

void tellOfBosses(GameService& service, DateTime& told)
{
    constexpr int32_t ahead = 10; // minutes
    constexpr TimeSpan longestPause = TimeSpan::minutes(1);
    const DateTime now = service.now();
    if (goesOn(now, told, TimeSpan())) return; // the clock was put back a little
    const DateTime before = std::exchange(told, now);
    const bool isTime = now.minute() / ahead != before.minute() / ahead; // bosses spawn on the hour
    if (!isTime || now > before + longestPause || now < before) return;
    for (const int32_t minutes : {0, ahead})
        for (const auto* row : service.tables.Query("dwID != 0", service.tables.mTableAdventMonster)) {
            const DateTime from = before + TimeSpan::minutes(minutes), hour = row->NextTime(from);
            if (hour <= from || hour > now + TimeSpan::minutes(minutes)) continue;
            const auto comes = [hour](const BossAtHome& boss) { // not still alive from the last time
                return !boss.creature.isAlive() && boss.creature.respawnAt == hour;
            };
            std::map<int32_t, bool> comesIn; // by channel
            for (Player* const player : service.online()) {
                if (!player->isInZone) continue;
                const auto [channel, isNew] = comesIn.try_emplace(player->channel);
                if (isNew)
                    channel->second =
                        std::ranges::any_of(findBosses(service, row->dwMonsterIndex, channel->first), comes);
                if (channel->second)
                    player->send(
                        _PACKET_BROADCAST_APPEAR_FIELD_BOSS{.nBossID = row->dwMonsterIndex, .nRemainTime = minutes});
            }
        }
}

// ---- Damage and rewards

/// Returns the players to reward for a kill: the killer and, for a boss of the open field, the other players in the zone with
/// an entry in `creature.damageOf`.
std::vector<Player*> Zone::victorsOver(const Creature& creature, Player& killer) const
{
    std::vector<Player*> victors{&killer};
    const bool isInField = creature.row->dwGrade == +eNPC_GRADE::eNPC_GRADE_BOSS && isField(service, id);
    if (!isOfField(creature) && !isInField) return victors;
    for (Player* player : service.online())
        if (player != &killer && creature.damageOf.contains(player->record.dwPlayerID) && &player->zone() == this)
            victors.push_back(player);
    return victors;
}

void Zone::countDamage(Creature& creature, int32_t lost, const Player& attacker)
{
    const int32_t left = creature.points[0];
    const auto most = static_cast<int32_t>(creature.abilities[+eABILITY::HEALTH_POINT]);
    if (left >= most) creature.damageOf.clear(); // healed completely: a new fight
    creature.damageOf[attacker.record.dwPlayerID] += std::min(lost, left);
    if (!isBoss(creature.row->dwGrade)) return;
    if (lost >= left) countVictory(creature);
    if (Time::real() < creature.nextMeter && lost < left) return;
    creature.nextMeter = Time::real() + 1;
    tellDamage(creature);
}

/// Counts the kill and the damage of each attacker for the rankings.
void Zone::countVictory(const Creature& boss) const
{
    const bool isInField = isField(service, id);
    for (const auto& [player, damage] : boss.damageOf)
        Guard("an attacker", [&, player = player, damage = damage] {
            Player* const fighter = service.player(player);
            if (!fighter) return;
            _HONOR_DATA& honor = fighter->record.HonorData;
            ++(isInField ? honor.nRaidFieldJoin : honor.nRaidWorldJoin);
            (isInField ? honor.nRaidFieldDamage : honor.nRaidWorldDamage) += damage;
        });
}

void Zone::tellDamage(const Creature& boss)
{
    const auto all = ranking(service, boss.damageOf);
    const _TABLE_ZONE* const row = service.tables.mTableZone.Find(id);
    if (row && row->dwZoneType != eZONETYPE::ZONETYPE_FIELD) {
        _PACKET_BROADCAST_DAMAGE_METER meter;
        for (size_t i = 0; i < std::min(all.size(), meter.DamageMeter.size()); ++i)
            meter.DamageMeter[i] = {static_cast<uint32_t>(all[i].nPlayerID), all[i].szNickName, all[i].nDamage};
        return send(meter);
    }
    _PACKET_SEND_BOSS_DAMAGE_METER meter;
    std::copy_n(all.begin(), std::min(all.size(), meter.BossDamageMeter.size()), meter.BossDamageMeter.begin());
    for (const _BOSS_DAMAGE_DATA& own : all) {
        meter.MyBossDamageMeter = own;
        if (Player* player = service.loaded(static_cast<uint32_t>(own.nPlayerID)); player && &player->zone() == this)
            player->send(meter);
    }
}
} // namespace server
