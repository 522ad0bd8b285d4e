#pragma once

#include <cstdint>

struct _TABLE_ZONE;
struct _USER_DATA;

/// How many pieces the player can gather there in a day: some auras allow more than the zone does.
int32_t MostGathered(_USER_DATA& user, const _TABLE_ZONE& zone);
