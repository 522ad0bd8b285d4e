/*
 * Gives party instances a delayed start, a gate whose fall loses the dungeon, and a fort with a
 * countdown between waves. The classes steer the wave cycle of Dungeon through the shared wave_,
 * state_ and nextStep_. Apart from aggroNearby(), the overrides that change something call the
 * base version too, and those that react to a new state do so after that call.
 */
#include "server/world/PartyDungeons.h"

#include "engine/Time.h"
#include "net/protocol/packets/Dungeons.h"
#include "server/GameService.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"

#include <algorithm>
#include <cmath>

namespace server
{
namespace
{
constexpr double timeout = 10;
constexpr double countdown = 5; // seconds before each further wave of the fort

bool isGate(const Creature& creature) { return creature.row->dwType == eCREATURETYPE::DEFFENCEOBJECT; }
} // namespace

// ---- Start

void PartyDungeon::enter(Player& player)
{
    // Only the first arrival sets the deadline, since nextStep_ is no longer 0 afterwards. Later
    // arrivals cannot extend it.
    if (wave_ == 0 && nextStep_ == 0) nextStep_ = Time::real() + timeout;
    Dungeon::enter(player);
}

bool PartyDungeon::areAllHere() const
{
    const auto here = players();
    // The first player here stands for the party. An empty dungeon or a player without a party
    // gives false, which leaves the full timeout in force.
    const Party* const party = here.empty() ? nullptr : service.parties->of(*here.front());
    return party && std::ranges::all_of(service.parties->members(*party), [&](Player* member) {
               // Members who are offline count as present, so nobody waits for them.
               return !member->connection || std::ranges::find(here, member) != here.end();
           });
}

void PartyDungeon::update()
{
    // The minimum can only bring the start forward. With a deadline of 110, all being here at 103
    // gives 104, and the next update at 103.5 keeps 104.
    if (wave_ == 0 && areAllHere()) nextStep_ = std::min(nextStep_, Time::real() + 1);
    Dungeon::update();
}

/// Counts the time from the first wave on.
void PartyDungeon::countSecond()
{
    if (wave_ > 0) Dungeon::countSecond();
}

// ---- Gate

void GateDungeon::aggroNearby()
{
    const auto gate = std::ranges::find_if(creatures, [](const auto& entry) { return isGate(entry.second); });
    if (gate == creatures.end()) return;
    for (auto& [sequence, creature] : creatures) {
        // A creature that already has a target keeps it, so the gate does not win back monsters
        // that players have drawn away.
        if (&creature == &gate->second || !creature.isAlive() || creature.target) continue;
        creature.home = gate->second.position; // no return to the spawn point
        aggro(creature, gate->first);
    }
}

void GateDungeon::fell(const Creature& creature)
{
    // Stays set once a gate has fallen. The defeat itself follows in update().
    isOpen_ |= isGate(creature);
    PartyDungeon::fell(creature);
}

void GateDungeon::update()
{
    PartyDungeon::update();
    if (isOpen_ && state_ != State::Lost) lose();
}

// ---- Fort

std::pair<eDUNGEON_TIME, int32_t> FortDungeon::time() const
{
    using enum eDUNGEON_TIME;
    if (state_ == State::Fight) return {eDUNGEON_TIME_WAVE_PLAY, std::max(0, row_.dwPlayTime - seconds_)};
    // After the last wave there is nothing left to wait for, so a pause then shows no time.
    if (state_ != State::Pause || wave_ == waves_) return {eDUNGEON_TIME_NONE, 0};
    const double left = nextStep_ - Time::real();
    // With 3.2 seconds left, this rounds up to 4 and sends 3. A step that is already due gives 0.
    return {eDUNGEON_TIME_WAVE_WAIT, std::max(0, static_cast<int32_t>(std::ceil(left)) - 1)}; // clients show 1 more
}

void FortDungeon::countSecond()
{
    PartyDungeon::countSecond();
    const auto [type, seconds] = time();
    if (type != eDUNGEON_TIME::eDUNGEON_TIME_NONE)
        send(_PACKET_BROADCAST_DUNGEON_WAVE_TIME{.nDungeonID = id, .eTimeType = type, .nTime = seconds});
}

void FortDungeon::startNextWave()
{
    PartyDungeon::startNextWave();
    tellBosses();
}

void FortDungeon::fell(const Creature& creature)
{
    PartyDungeon::fell(creature);
    tellBosses();
    // Tested after the base call, so that a pause begun there gets its countdown.
    if (state_ == State::Pause && wave_ < waves_) nextStep_ = Time::real() + countdown;
}

void FortDungeon::tellBosses() { send(_PACKET_BROADCAST_DUNGEON_BOSS_COUNT{.nDungeonID = id, .nBossCount = bosses()}); }

void FortDungeon::describe(_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA& reply) const
{
    reply.nDungeonID = id;
    reply.nBossCount = bosses();
    reply.nWave = wave_;
    std::tie(reply.eTimeType, reply.nTime) = time();
}
} // namespace server
