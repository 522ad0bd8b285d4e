#pragma once

#include "engine/DateTime.h"

#include <cstdint>
#include <vector>

namespace server
{
class GameService;
class Zone;
struct Creature;

/// A boss of the field, who may be away.
struct BossAtHome
{
    const Zone& zone;
    const Creature& creature;
};
/// All of this kind in a channel.
std::vector<BossAtHome> findBosses(GameService& service, int32_t boss, int32_t channel);

/// Tells everybody in the world ten minutes before one comes, and when he does. What has passed while the service was off, or
/// when its clock was changed, is no news. `told`: until when they have heard of all.
void tellOfBosses(GameService& service, DateTime& told);
} // namespace server
