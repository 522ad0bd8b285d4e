#include "engine/Time.h"
#include "server/Zone.h"

/// Every test begins at this moment, for client and service. Who needs another one sets it before anybody signs in:
///
///     Time::setUtcNow(DateTime(2030, 1, 31, 23, 59));
[[maybe_unused]] static const bool begins = (Time::setUtcNow(DateTime(2026, 12, 24, 12)), true);

/// And blows can be counted: none misses, none is critical. Who wants luck to play sets it to false.
[[maybe_unused]] static const bool isFair = server::areBlowsEven = true;
