/*
 * Checks calendar arithmetic around a leap day, and the writing and strict reading of dates by
 * pattern.
 */
#include "engine/DateTime.h"

#include <gtest/gtest.h>

#include <stdexcept>

TEST(DateTime, ComputesPartsAndMonths)
{
    const DateTime leap(2024, 2, 29, 23, 59, 58, 7);
    EXPECT_EQ(leap.dayOfWeek(), 4); // a Thursday
    EXPECT_EQ(leap.dayOfYear(), 60);
    // 2025 has no 29 February, so the day falls back to the 28th.
    EXPECT_EQ(leap.addMonths(12), DateTime(2025, 2, 28, 23, 59, 58, 7));
    // Two seconds after 23:59:58.007 it is 00:00:00.007 on 1 March; date drops the time.
    EXPECT_EQ((leap + TimeSpan::seconds(2)).date(), DateTime(2024, 3, 1));
    EXPECT_EQ(DateTime::fromUnix(0), DateTime(1970, 1, 1));
    EXPECT_EQ(DateTime::max().year(), 9999);
    EXPECT_EQ(leap.toLocal().toUniversal(), leap);
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(DateTime, WritesAndReadsPatterns)
{
    const DateTime date(2026, 1, 2, 3, 4, 5, 6);
    EXPECT_EQ(date.text("yyyyMMddHHmmss"), "20260102030405");
    EXPECT_EQ(date.text("yyyy/MM/dd HH:mm:ss.fff"), "2026/01/02 03:04:05.006");
    EXPECT_EQ(DateTime::parse("2026/01/02 03:04:05.006", "yyyy/MM/dd HH:mm:ss.fff"), date);
    // Blanks and signs must fail too, though common number parsers accept them.
    for (const char* wrong : {"", "2026010", "20260102x", "20261302", "2026 102", "-0260102"})
        EXPECT_EQ(DateTime::parse(wrong, "yyyyMMdd"), std::nullopt) << wrong;
}
