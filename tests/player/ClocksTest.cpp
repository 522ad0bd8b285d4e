/*
 * Checks the client's idea of the server's time and the cooldowns that run beside it. Time moves
 * only when a test moves it: each frame adds half a second, and the device's clock can be set at
 * will. SetServerTime gives GameData a reference, from which it counts on by elapsed time, so
 * jumps of the device's clock must not show. Results change with a frame, which is why a
 * Frame::run stands between a change and its check.
 */
#include "../engine/TimeZone.h"
#include "engine/Frame.h"
#include "engine/GameObject.h"
#include "engine/Time.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/GameData.h"

#include <gtest/gtest.h>

namespace
{
class Clocks : public testing::Test
{
protected:
    Clocks()
    {
        Time::setFrameStep(0.5);
        Time::setUtcNow(DateTime(2026, 3, 1, 12));
        Frame::run();
    }
    // Runs whole frames of 0.5 seconds, so 1.5 means three frames; other lengths are rounded up.
    void run(double seconds)
    {
        for (double i = 0; i < seconds; i += 0.5) Frame::run();
    }
    const Ref<GameData> game = GameData::Inst();
};
} // namespace

TEST_F(Clocks, ServerTimeIsConstantWithinAFrameAndCorrected)
{
    EXPECT_EQ(game->GetServerDateTimeNow(), Time::utcNow());
    game->SetServerTime({20260301, 120130});
    Frame::run();
    const DateTime server = game->GetServerDateTimeNow();
    EXPECT_EQ(server, DateTime(2026, 3, 1, 12, 1, 30, 500));
    // Time passes without a frame, so the server time stays. The next frame brings the 7 seconds
    // and its own 0.5.
    Time::advance(7);
    EXPECT_EQ(game->GetServerDateTimeNow(), server);
    Frame::run();
    EXPECT_EQ(game->GetServerDateTimeNow(), server + TimeSpan::seconds(7.5));

    Time::setUtcNow(DateTime(2020, 1, 1)); // the player changes the device's clock
    game->SetServerTime({20260301, 90000});
    Frame::run();
    EXPECT_EQ(game->GetServerDateTimeNow(), DateTime(2026, 3, 1, 9, 0, 0, 500));

    game->object()->destroy(); // as after a restart of the client, possibly at another host
    Frame::run();
    EXPECT_EQ(GameData::Inst()->GetServerDateTimeNow(), Time::utcNow());
}

/// When daylight saving begins, the device's local time jumps ahead by an hour. Countdowns must not end an hour early.
TEST_F(Clocks, ServerTimeIgnoresDaylightSavingOfTheDevice)
{
    const TimeZone paris("CET-1CEST,M3.5.0,M10.5.0/3");
    // One minute before the change at 1:00 UTC. Two minutes later local time has gone from 1:59 to
    // 3:01, while the server time goes from 8:59 to 9:01.
    Time::setUtcNow(DateTime(2026, 3, 29, 0, 59));
    const DateTime before = Time::now();
    game->SetServerTime({20260329, 85900});
    run(120);
    EXPECT_GT(Time::now() - before, TimeSpan::hours(1));
    EXPECT_EQ(game->GetServerDateTimeNow(), DateTime(2026, 3, 29, 9, 1));
}

// Simulates a day in which a skill is used whenever it is ready. The device's clock is 90 minutes slow and loses a minute per
// hour, and the server's time arrives every ten minutes.
TEST_F(Clocks, ServerTimeStaysExactOverADay)
{
    game->StartClientDateTime();
    const DateTime start(2026, 3, 1, 13, 30);
    int used = 0;
    for (int second = 0; second < 86400; second += 2) {
        const DateTime server = start + TimeSpan::seconds(second);
        if (second % 3600 == 0) Time::setUtcNow(Time::utcNow() - TimeSpan::minutes(1));
        if (second % 600 == 0) {
            _DATETIME heartbeat;
            SetDateTime(heartbeat, server);
            game->SetServerTime(heartbeat);
        }
        // 90 is a multiple of the 2-second step, so the skill is ready exactly on a step and 86400
        // / 90 = 960 uses fit into the day. A cooldown tied to the device's clock would miss that
        // number.
        if (!game->IsCoolTime("Skill_7")) {
            game->AddCoolTime("Skill_7", 90, 90);
            ++used;
        }
        run(2);
        ASSERT_EQ(game->GetServerDateTimeNow(), server + TimeSpan::seconds(2)) << second;
        ASSERT_GE(game->GetClientDateTimeNow(), Time::now() - TimeSpan::seconds(1));
    }
    EXPECT_EQ(used, 86400 / 90);
    EXPECT_EQ(game->GetServerDateTimeNow(), DateTime(2026, 3, 2, 13, 30));
}

TEST_F(Clocks, CooldownRunsOut)
{
    // amount is the elapsed share: 1.5 of 3 seconds gives 0.5. The second cooldown starts at 100
    // with a maximum of 5, so three frames take it to 5, 4.5 and 4.
    game->AddCoolTime("potion", 3, 3);
    game->AddCoolTime("long", 100, 5);
    EXPECT_EQ(game->GetCoolTime("potion")->amount, 0);
    run(1.5);
    EXPECT_EQ(game->GetCoolTime("potion")->coolTime, 1.5);
    EXPECT_EQ(game->GetCoolTime("potion")->amount, 0.5);
    EXPECT_EQ(game->GetCoolTime("potion")->ToString(), "1");
    EXPECT_EQ(game->GetCoolTime("long")->coolTime, 4) << "limited to the maximum from the first step on";
    run(1);
    EXPECT_EQ(game->GetCoolTime("potion")->ToString(), "0.5");
    EXPECT_TRUE(game->IsCoolTime("potion"));
    run(0.5);
    EXPECT_FALSE(game->IsCoolTime("potion"));
    EXPECT_FALSE(game->GetCoolTime("potion"));

    // A cooldown of 0 is over at once, but its entry stays until the next frame removes it.
    game->AddCoolTime("long", 0, 0);
    EXPECT_FALSE(game->IsCoolTime("long"));
    EXPECT_EQ(game->GetCoolTime("long")->ToString(), "");
    Frame::run();
    EXPECT_FALSE(game->GetCoolTime("long"));
}

TEST_F(Clocks, AbilitiesShortenCoolTimes)
{
    EXPECT_EQ(game->GetCoolTimeValue(10), 10);
    game->SetUserData(std::make_shared<_USER_DATA>());
    // The reduction is in ten-thousandths, and halves go to the even number: 2500 leaves 7.5 and
    // 1500 leaves 8.5, and both become 8.
    for (auto [reduction, seconds] : {std::pair(0, 10), {2500, 8}, {5000, 5}, {1500, 8}}) {
        game->_UserData->fAbility[+eABILITY::COOLTIME_REDUCE] = reduction;
        EXPECT_EQ(game->GetCoolTimeValue(10), seconds) << reduction;
    }
}
