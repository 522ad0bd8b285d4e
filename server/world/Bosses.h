#pragma once

#include "engine/DateTime.h"

#include <cstdint>
#include <vector>

namespace server
{
class GameService;
class Zone;
struct Creature;

/// A field boss and its zone. The boss need not be alive.
struct BossAtHome
{
    const Zone& zone;
    const Creature& creature;
};
/// Returns the field bosses with the creature id `boss` in a channel, alive or not.
std::vector<BossAtHome> findBosses(GameService& service, int32_t boss, int32_t channel);

/// Notifies players ten minutes before a field boss spawns in their channel, and when it spawns. `told`: time of the last
/// check, updated by the function.
void tellOfBosses(GameService& service, DateTime& told);
} // namespace server
