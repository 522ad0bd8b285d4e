#pragma once

#include "engine/DateTime.h"

#include <cstdint>
#include <vector>

namespace server
{
class GameService;
class Zone;
struct Creature;

/// A field boss in its zone, alive or waiting to respawn.
struct BossAtHome
{
    const Zone& zone;
    const Creature& creature;
};
/// Returns all field bosses of this kind in a channel.
std::vector<BossAtHome> findBosses(GameService& service, int32_t boss, int32_t channel);

/// Notifies players ten minutes before a field boss spawns in their channel, and when it spawns. `told`: end of the period
/// already announced.
void tellOfBosses(GameService& service, DateTime& told);
} // namespace server
