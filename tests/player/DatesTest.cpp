/*
 * Checks the conversion between DateTime and the packed number pairs of _DATETIME, and the time
 * left until a date or the end of a period. Each test first fixes the present with setNow, because
 * remaining times are measured from it.
 */
#include "player/Dates.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"

#include <gtest/gtest.h>

namespace
{
void setNow(DateTime now)
{
    // Starts one second early, because the frame that follows adds its step of one second and
    // lands exactly on now.
    Time::setFrameStep(1);
    Time::setUtcNow(now.toUniversal() - TimeSpan::seconds(1));
    Frame::run();
}
} // namespace

TEST(Dates, ConvertsDatesWithoutLoss)
{
    setNow(DateTime(2024, 1, 10, 15));
    _DATETIME date;
    for (DateTime time : {DateTime(2024, 2, 29, 9, 5, 7), DateTime(2031, 12, 31, 23, 59, 59), DateTime(1999, 1, 1)}) {
        SetDateTime(date, time);
        EXPECT_EQ(GetDateTime(date), time);
    }
    SetDateTime(date, DateTime(2024, 1, 2, 9, 5, 7));
    EXPECT_EQ(ToString2(date), "20240102 90507");

    // An empty date, February 31, a negative date and hour 25 all count as no date, with no time
    // remaining.
    for (_DATETIME none : {_DATETIME{}, _DATETIME{20240231, 0}, _DATETIME{-5, 7}, _DATETIME{20240102, 250000}}) {
        EXPECT_EQ(RemainTime(none), TimeSpan());
        EXPECT_FALSE(IsRemainTime(none));
    }

    _USER_DATA user;
    EXPECT_FALSE(IsDateTime(user, eDATETIME::DATETIME_BOSS_RUSH));
    EXPECT_EQ(GetDateTime(user, eDATETIME::DATETIME_BOSS_RUSH, {20240110, 150100}), DateTime(2024, 1, 10, 15, 1));
    EXPECT_TRUE(IsDateTime(user, eDATETIME::DATETIME_BOSS_RUSH));
    EXPECT_EQ(RemainTime(user.DateTime[+eDATETIME::DATETIME_BOSS_RUSH]), TimeSpan::minutes(1));
}

TEST(Dates, LimitsEndWithDayWeekAndMonth)
{
    using enum eLIMITTYPE;
    setNow(DateTime(2024, 1, 10, 15));
    const struct
    {
        _DATETIME date;
        eLIMITTYPE type;
        DateTime end; // empty: without an end
    } cases[] = {
        {{20240110, 150000}, eLIMITTYPE_DAY, DateTime(2024, 1, 11)},
        {{20240110, 150000}, eLIMITTYPE_WEEK, DateTime(2024, 1, 14)},
        {{20240114, 100000}, eLIMITTYPE_WEEK, DateTime(2024, 1, 21)},
        {{20240131, 100000}, eLIMITTYPE_MONTH, DateTime(2024, 2, 1)},
        {{20241231, 100000}, eLIMITTYPE_MONTH, DateTime(2025, 1, 1)},
        {{0, 0}, eLIMITTYPE_DAY, DateTime(2024, 1, 11)},
        {{20240109, 235959}, eLIMITTYPE_DAY, DateTime(2024, 1, 10)},
        {{20240110, 150000}, eLIMITTYPE_ACCOUNT, {}},
    };
    // The end follows from the given date, not from the present: January 9 ended 15 hours ago, so
    // remain is negative. An empty date counts as today, and weeks end as Sunday begins, so Sunday
    // the 14th already belongs to the week up to the 21st. remain starts at one second to show
    // that it is set to zero when there is no end.
    for (const auto& each : cases) {
        TimeSpan remain = TimeSpan::seconds(1);
        EXPECT_EQ(IsRemainTime(each.date, each.type, remain), each.end > DateTime(2024, 1, 10, 15));
        EXPECT_EQ(remain, each.end == DateTime() ? TimeSpan() : each.end - DateTime(2024, 1, 10, 15));
    }
}
