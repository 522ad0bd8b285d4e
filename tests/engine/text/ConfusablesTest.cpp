#include "engine/text/Confusables.h"

#include <gtest/gtest.h>

TEST(ConfusablesTest, SkeletonsMatchOnlyForConfusableNames)
{
    const std::pair<const char*, const char*> same[] = {{"Lin1", "L\u0456nl"}, {"AI", "Al"},     {"Anna", "\u0410nna"},
                                                        {"口水", "\u30ED水"},  {"é", "e\u0301"}, {"Lin", "Li\u0307n"}};
    for (const auto& [one, other] : same) EXPECT_EQ(confusableSkeleton(one), confusableSkeleton(other)) << one;
    const std::pair<const char*, const char*> others[] = {{"Lin", "Lim"},   {"Lin", "lin"},   {"Lin 1", "Lin1"},
                                                          {"風鈴", "风铃"}, {"武士", "武土"}, {"小鹃", "小鹂"},
                                                          {"林", "Lin"},    {"Mei", "Méi"}};
    for (const auto& [one, other] : others) EXPECT_NE(confusableSkeleton(one), confusableSkeleton(other)) << one;
}
