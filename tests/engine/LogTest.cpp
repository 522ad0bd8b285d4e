/*
 * Checks that a flood of equal errors from one source is cut short without silencing another
 * source. Guard catches the exceptions and logs them as source, type and message.
 */
#include "engine/Log.h"
#include "engine/Guard.h"

#include <gtest/gtest.h>

#include <map>
#include <stdexcept>

TEST(Log, LimitsRepeatedErrorsPerSource)
{
    std::map<std::string, int> said;
    const Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type) { ++said[text]; });
    Log::subscribe(logged);
    const auto fail = [](const char* what) { Guard(what, [] { throw std::runtime_error("broken"); }); };
    for (int i = 0; i < 100; ++i) fail("one");
    fail("other");
    Log::unsubscribe(logged);
    // Of 100 errors, 5 to 49 may appear, which leaves the exact limit open.
    EXPECT_GE(said["one: std::runtime_error: broken"], 5);
    EXPECT_LT(said["one: std::runtime_error: broken"], 50);
    EXPECT_EQ(said["other: std::runtime_error: broken"], 1);
}
