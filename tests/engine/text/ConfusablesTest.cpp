/*
 * Checks that surplus combining marks are cut while ordinary scripts and emoji stay intact, and
 * that the listed look-alike names share a skeleton while merely similar ones do not.
 */
#include "engine/text/Confusables.h"

#include <gtest/gtest.h>

TEST(ConfusablesTest, LimitsMarksOnALetter)
{
    const std::string mark = "\u0301", joiner = "\u200C", family = "👩\u200D❤\uFE0F\u200D👨";
    EXPECT_EQ(withoutPiledMarks("a" + mark + mark + mark + "b" + mark), "a" + mark + mark + "b" + mark);
    // Nine marks alternate with an invisible character here, so a count of marks that restarted at
    // such a character would let the whole pile through.
    for (const char* invisible : {"\u200C", "\u200D", "\u2060", "\u00AD", "\u3164"}) {
        std::string pile = "a";
        for (int i = 0; i < 9; ++i) pile += mark + invisible;
        const std::string plain = withoutPiledMarks(pile);
        // The nested search starts behind the second mark; npos means that no third one is left.
        EXPECT_EQ(plain.find(mark, plain.find(mark, plain.find(mark) + 1) + 1), plain.npos) << pile;
    }
    for (const std::string& usual : {family, std::string("क्\u200Dष"), std::string("น้ำ"), std::string("می\u200Cخواهم")})
        EXPECT_EQ(withoutPiledMarks(usual), usual);
}

TEST(ConfusablesTest, SkeletonsMatchOnlyForConfusableNames)
{
    const std::pair<const char*, const char*> same[] = {{"Lin1", "L\u0456nl"}, {"AI", "Al"},     {"Anna", "\u0410nna"},
                                                        {"口水", "\u30ED水"},  {"é", "e\u0301"}, {"Lin", "Li\u0307n"}};
    for (const auto& [one, other] : same) EXPECT_EQ(confusableSkeleton(one), confusableSkeleton(other)) << one;
    // Case, spaces, accents, and traditional against simplified characters must still tell names
    // apart.
    const std::pair<const char*, const char*> others[] = {{"Lin", "Lim"},   {"Lin", "lin"},   {"Lin 1", "Lin1"},
                                                          {"風鈴", "风铃"}, {"武士", "武土"}, {"小鹃", "小鹂"},
                                                          {"林", "Lin"},    {"Mei", "Méi"}};
    for (const auto& [one, other] : others) EXPECT_NE(confusableSkeleton(one), confusableSkeleton(other)) << one;
}
