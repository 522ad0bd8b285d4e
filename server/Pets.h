#pragma once

#include <cstdint>

struct _USER_DATA;

namespace server
{
class Player;

/// By the player, in any of his presets, or by one of his pets: it cannot be given away.
bool isWorn(const _USER_DATA& record, int32_t serial);
/// Those whose time is up wait with what they have found, and the player hears of it. To be called all the time.
void bringPetsBack(Player& player);
} // namespace server
