#include "engine/Random.h"
#include "engine/Time.h"
#include "local/LocalService.h"
#include "server/world/Zone.h"

#include <cstdlib>
#include <ctime>
#include <gtest/gtest.h>
#include <iostream>

/// Tests run in UTC. Tests of other time zones set TZ themselves.
[[maybe_unused]] static const bool isUtc = (setenv("TZ", "UTC0", 1), tzset(), true);

/// Start time of each test, for client and service. To use another one, set it before any sign-in:
///
///     Time::setUtcNow(DateTime(2030, 1, 31, 23, 59));
[[maybe_unused]] static const bool begins = (Time::setUtcNow(DateTime(2026, 12, 24, 12)), true);

/// The service rolls neither misses nor critical hits. Tests of chance set `server::attacksAlwaysHit` to false.
[[maybe_unused]] static const bool isFair = server::attacksAlwaysHit = true;

/// Initial latency of each LocalService, in seconds of game time. Tests therefore wait for replies, for example with
/// Pilot::until(). To change the latency of one service, set its `lag`.
[[maybe_unused]] static const double isAway = server::LocalService::usualLag = 0.1;

/// Seeds `Random`, so that a test gets the same random numbers in each run. GTEST_RANDOM_SEED=7 ./test uses another seed.
[[maybe_unused]] static const bool isRepeated = [] {
    const char* const luck = std::getenv("GTEST_RANDOM_SEED");
    Random::seed(luck ? std::stoul(luck) : 0);
    return true;
}();

namespace
{
/// Ends the program if more than one test is selected. Singletons outlive a test, so that each needs a process of its own.
struct OneTestPerProcess : testing::Environment
{
    void SetUp() override
    {
        if (testing::UnitTest::GetInstance()->test_to_run_count() <= 1) return;
        std::cerr << "Each test needs a process of its own. To run several: ./test -R MailTest\n"
                     "To debug one: build-play/tests --gtest_filter=MailTest.TakesMailsOneByOne\n";
        std::exit(1);
    }
};
[[maybe_unused]] const auto* const isAlone = testing::AddGlobalTestEnvironment(new OneTestPerProcess);
} // namespace
