#pragma once

#include <cstdint>

struct _USER_DATA;

namespace server
{
/// By the player, in any of his presets, or by one of his pets: it cannot be given away.
bool isWorn(const _USER_DATA& record, int32_t serial);
} // namespace server
