/*
 * Runs a dungeon whose giant keeps its wounds beyond the life of the zone object. The health and
 * the damage by player live in memory_, which refers to the shared state; the constructor puts
 * them back onto the newly spawned giant. awake() keeps both sides in step: it starts a new day
 * when one is due, then copies the giant's state to memory_. update(), health() and ranking() call
 * it first, so they work with current numbers.
 */
#include "server/world/GiantsGrave.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "net/protocol/packets/World.h"
#include "server/GameService.h"
#include "server/world/Zone.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/ZoneRows.h"

namespace server
{
namespace
{
/// Returns the saved state of a giant. Migration: earlier versions had a file for each giant.
Giant& memoryOf(const GameService& service, int32_t grave)
{
    auto& giants = service.sharedState->giants;
    const auto known = std::ranges::find(giants, grave, &Giant::grave);
    if (known != giants.end()) return *known;
    Giant& giant = giants.emplace_back(Giant{.grave = grave});
    const auto file = service.options.data / ("giant" + std::to_string(grave));
    if (exists(file)) Guard("the giant's memory", [&] { fromJson(Json::parse(readFile(file)), giant); });
    return giant;
}
} // namespace

GiantsGrave::GiantsGrave(GameService& service, const _TABLE_ZONE& row)
    : Dungeon(service, row), memory_(memoryOf(service, id))
{
    if (memory_.day == DateTime()) return; // first visit to this dungeon
    // The base class has already spawned a living giant, which must go if today's is dead.
    if (memory_.health == 0) {
        removeCreatures();
        state_ = State::Won;
    } else if (Creature* const he = giant()) {
        he->points[0] = memory_.health;
        // Only today's damage belongs to the living giant. Damage from earlier days of the week
        // stays in memory_.
        for (const Giant::Damage& damage : memory_.damages)
            if (damage.today > 0) he->damageOf[damage.player] = damage.today;
    }
}

GiantsGrave& GiantsGrave::of(GameService& service, int32_t zone)
{
    const _TABLE_ZONE* const row = service.tables.mTableZone.Find(zone);
    // Checked before the cast, since makeDungeon() creates a GiantsGrave for this zone type.
    if (!row || row->dwZoneType != eZONETYPE::ZONETYPE_SKULL_DUNGEON) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    return dynamic_cast<GiantsGrave&>(service.zone(zone)); // created on demand
}

// Relies on the giant being the first creature of the zone.
Creature* GiantsGrave::giant() { return creatures.empty() ? nullptr : &creatures.begin()->second; }

bool GiantsGrave::isOpen() const
{
    TimeSpan left;
    const _TABLE_SCHEDULE* const hours = service.tables.mTableSchedule.Find(row_.dwScheduleId);
    // Without a schedule row the dungeon counts as closed.
    return hours && hours->CheckEnable(service.now(), hours->dwServiceStep, left);
}

int32_t GiantsGrave::health()
{
    awake();
    return memory_.health;
}

// ---- Damage ranking

GiantsGrave::Ranking GiantsGrave::ranking(bool ofWeek)
{
    awake();
    return rankingOf(ofWeek);
}

GiantsGrave::Ranking GiantsGrave::rankingOf(bool ofWeek) const
{
    Ranking ranking;
    for (const Giant::Damage& damage : memory_.damages) {
        // The ranking of the week adds the earlier days: 300 before and 50 today give 350.
        const int32_t sum = damage.today + (ofWeek ? damage.before : 0);
        const Character* const character = service.character(damage.player);
        if (character && sum > 0) ranking.emplace_back(sum, character);
    }
    std::ranges::sort(ranking, std::greater(), &Ranking::value_type::first);
    return ranking;
}

/// Mails the rewards for the ranking of the week (`ofWeek`) or of the day.
void GiantsGrave::payRanking(bool ofWeek) const
{
    constexpr int32_t forTheRank = 60018;
    int32_t rank = 0;
    for (const auto& [damage, character] : rankingOf(ofWeek)) {
        ++rank;
        const auto rows =
            service.tables.Query("dwRankMin <= {0} and dwRankMax >= {0}", service.tables.mTableRankRaid, rank);
        // Ranks count from 1, best damage first. The first rank without a reward row ends the
        // payment.
        if (rows.empty()) return;
        const auto pay = [&, id = character->id] {
            Player& player = *service.player(id);
            for (const auto& reward : ofWeek ? rows.front()->weeklyReward : rows.front()->dailyReward)
                if (const auto* const goods = reward.id ? service.tables.mTableEventReward.Find(reward.id) : nullptr)
                    player.sendMail({.itemid = itemFor(player.creature(), goods->dwClassEventItem),
                                     .count = reward.count,
                                     .titleid = forTheRank,
                                     .nickname = row_.szZonename});
        };
        Guard("a reward for damage", pay);
    }
}

// ---- Schedule

void GiantsGrave::update()
{
    // Has to come before Dungeon::update(), which stops early in an empty dungeon and may call
    // win(). This way a new day also starts without players, and the dead giant's health and the
    // final damage are stored before it is removed.
    awake();
    Dungeon::update();
}

/// Respawns the giant on each day that the dungeon opens.
void GiantsGrave::awake()
{
    const DateTime today = service.now().date();
    if (memory_.day != today && isOpen()) startDay(today);
    // After a respawn this stores the full health of the new giant, so health() does not return
    // yesterday's value.
    remember();
}

void GiantsGrave::startDay(DateTime today)
{
    // Goes back to the day of the week with number 0. Two dates are in the same week if this gives
    // the same day.
    const auto weekOf = [](DateTime day) { return day - TimeSpan::days(day.dayOfWeek()); };
    const bool isNewWeek = weekOf(memory_.day) != weekOf(today);
    // Both rankings have to be paid before the loop below moves today's damage to `before` or
    // clears it.
    payRanking(false);
    if (isNewWeek) payRanking(true);
    for (Giant::Damage& damage : memory_.damages) {
        damage.before = isNewWeek ? 0 : damage.before + damage.today;
        damage.today = 0;
    }
    // Drops players without damage in this week. In a new week, that is everyone.
    std::erase_if(memory_.damages, [](const Giant::Damage& damage) { return damage.before == 0; });
    memory_.day = today;
    // Otherwise enter() would send yesterday's victory to returning players.
    results_.clear();
    removeCreatures();
    // startNextWave() raises this to 1 and sets the state to Fight, also after a victory or
    // defeat.
    wave_ = 0;
    startNextWave();
}

void GiantsGrave::remember()
{
    const Creature* const he = giant();
    // Unchanged health is taken to mean that there is no new damage to store.
    if (!he || he->points[0] == memory_.health) return;
    memory_.health = he->points[0];
    for (const auto& [player, today] : he->damageOf) {
        auto known = std::ranges::find(memory_.damages, player, &Giant::Damage::player);
        if (known == memory_.damages.end()) known = memory_.damages.insert(known, {.player = player});
        // Replaces the value instead of adding to it, since damageOf holds the total of the day,
        // including what the constructor restored.
        known->today = today;
    }
}

void GiantsGrave::countSecond()
{
    // Comes first so that the progress sent by Dungeon::countSecond() includes this second.
    useTimes();
    Dungeon::countSecond();
    if (!isOpen()) lose();
}
} // namespace server
