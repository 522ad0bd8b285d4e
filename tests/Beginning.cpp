#include "engine/Random.h"
#include "engine/Time.h"
#include "local/LocalService.h"
#include "server/Zone.h"

#include <cstdlib>
#include <ctime>

/// Local time is UTC in every test. Tests of other time zones set TZ themselves.
[[maybe_unused]] static const bool isUtc = (setenv("TZ", "UTC0", 1), tzset(), true);

/// Every test begins at this moment, for client and service. Who needs another one sets it before anybody signs in:
///
///     Time::setUtcNow(DateTime(2030, 1, 31, 23, 59));
[[maybe_unused]] static const bool begins = (Time::setUtcNow(DateTime(2026, 12, 24, 12)), true);

/// And blows can be counted: none misses, none is critical. Who wants luck to play sets it to false.
[[maybe_unused]] static const bool isFair = server::attacksAlwaysHit = true;

/// And the service is not next door: the game goes on before an answer or news arrive. Who needs them waits for them, as
/// with Pilot::until; one that is slower has a greater `lag`.
[[maybe_unused]] static const double isAway = server::LocalService::usualLag = 0.1;

/// And luck is the same in every run. GTEST_RANDOM_SEED=7 ./test tries another.
[[maybe_unused]] static const bool isRepeated = [] {
    const char* const luck = std::getenv("GTEST_RANDOM_SEED");
    Random::seed(luck ? std::stoul(luck) : 0);
    return true;
}();
