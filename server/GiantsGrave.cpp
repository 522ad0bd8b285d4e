/*
 * Keeps the giant's fight going across restarts. The creature in the zone has the current health,
 * while memory_ holds the last known health and damage, stored as JSON in a file named after the
 * zone's id. awake() carries changes from the creature to memory_ before update(), health() and
 * damages() use it, and update() writes them at most once a second.
 */
#include "server/GiantsGrave.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Time.h"
#include "net/protocol/packets/World.h"
#include "server/Answer.h"
#include "server/Dungeons.h"
#include "tables/rows/ZoneRows.h"

namespace server
{
GiantsGrave::GiantsGrave(GameService& service, const _TABLE_ZONE& row) : Dungeon(service, row)
{
    const auto file = service.options.data / ("giant" + std::to_string(id));
    if (!exists(file)) return;
    fromJson(Json::parse(readFile(file)), memory_);
    // A fallen giant must not stand again after a restart, so he stays away until startDay()
    // begins the waves anew.
    if (memory_.health == 0) {
        removeCreatures();
        state_ = State::Won;
    } else if (Creature* const he = giant()) {
        he->points[0] = memory_.health;
        for (const Damage& damage : memory_.damages)
            if (damage.today > 0) he->damageOf[damage.player] = damage.today;
    }
}

GiantsGrave& GiantsGrave::of(GameService& service, int32_t zone)
{
    auto* const grave = dynamic_cast<GiantsGrave*>(&service.zone(zone));
    if (!grave) throw Refusal{ErrorCode::ERROR_INVALID_ZONE};
    return *grave;
}

Creature* GiantsGrave::giant() { return creatures.empty() ? nullptr : &creatures.begin()->second; }

bool GiantsGrave::isOpen() const
{
    TimeSpan left;
    const _TABLE_SCHEDULE* const hours = service.tables.mTableSchedule.Find(row_.dwScheduleId);
    return hours && hours->CheckEnable(service.now(), hours->dwServiceStep, left);
}

int32_t GiantsGrave::health()
{
    awake();
    return memory_.health;
}

const std::vector<GiantsGrave::Damage>& GiantsGrave::damages()
{
    awake();
    return memory_.damages;
}

// ---- Time passes

void GiantsGrave::update()
{
    awake();
    Dungeon::update();
    if (isSaved_ || Time::real() < nextSave_) return;
    // Set before save(), so that a write that throws is tried again after a second, not on the
    // next call.
    nextSave_ = Time::real() + 1;
    save();
}

/// On each day that it opens, he stands there again.
void GiantsGrave::awake()
{
    const DateTime today = service.now().date();
    if (memory_.day != today && isOpen()) startDay(today);
    remember();
}

void GiantsGrave::startDay(DateTime today)
{
    const auto weekOf = [](DateTime day) { return day - TimeSpan::days(day.dayOfWeek()); };
    for (Damage& damage : memory_.damages) {
        // Needs the old memory_.day, which is replaced below. With before = 300 and today = 200, a
        // new day in the same week gives before = 500; a new week gives 0, which erases the entry.
        damage.before = weekOf(memory_.day) == weekOf(today) ? damage.before + damage.today : 0;
        damage.today = 0;
    }
    std::erase_if(memory_.damages, [](const Damage& damage) { return damage.before == 0; });
    memory_.day = today;
    removeCreatures();
    wave_ = 0;
    startNextWave();
}

void GiantsGrave::remember()
{
    const Creature* const he = giant();
    // Damage is copied only when the health differs. Without a creature, the last values stay.
    if (!he || he->points[0] == memory_.health) return;
    memory_.health = he->points[0];
    for (const auto& [player, today] : he->damageOf) {
        auto known = std::ranges::find(memory_.damages, player, &Damage::player);
        if (known == memory_.damages.end()) known = memory_.damages.insert(known, {.player = player});
        known->today = today;
    }
    isSaved_ = false;
}

void GiantsGrave::save()
{
    SafeFile file(service.options.data / ("giant" + std::to_string(id)));
    file.write(toJson(memory_).text());
    file.commit();
    isSaved_ = true;
}

void GiantsGrave::countSecond()
{
    const auto sendOut = [this](Player& player) {
        player.send(_PACKET_BROADCAST_DUNGEON_TIMEOUT{.nDungeonID = id, .DungeonData = player.record.DungeonData});
    };
    for (Player* player : players()) {
        Dungeons visits(*player);
        if (visits.left(row_) == 0) continue; // he is leaving
        visits.use(row_);
        // True only in the second that uses up the player's time, so he is told once and skipped
        // above from then on.
        if (visits.left(row_) == 0) sendOut(*player);
    }
    Dungeon::countSecond();
    if (!isOpen()) lose();
}
} // namespace server
