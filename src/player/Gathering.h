#pragma once

#include <cstdint>

struct _TABLE_ZONE;
struct _USER_DATA;

/// Returns how many pieces the player can gather in the zone per day, including the bonus of an active aura.
int32_t MostGathered(_USER_DATA& user, const _TABLE_ZONE& zone);
