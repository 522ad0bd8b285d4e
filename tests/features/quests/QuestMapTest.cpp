/*
 * Checks which place a quest gets in the map: one freed by a removal, or the end when none is
 * free.
 */
#include "features/quests/QuestMap.h"

#include <gtest/gtest.h>

TEST(QuestMapTest, AddsQuestAtPlaceOfRemovedOne)
{
    QuestMap quests;
    const auto add = [&](int32_t id) {
        const auto quest = std::make_shared<QuestInfo>();
        quest->QuestID = id;
        quests.Add(quest);
    };
    const auto ids = [&] {
        std::vector<int32_t> ids;
        for (const auto& quest : quests.All()) ids.push_back(quest->QuestID);
        return ids;
    };
    for (const int32_t id : {1, 2, 3, 4}) add(id);
    quests.Remove(1);
    quests.Remove(3);
    quests.Remove(9);
    EXPECT_EQ(ids(), (std::vector{2, 4}));
    EXPECT_FALSE(quests.Find(3));
    // The places of 1 and 3 are free, and 5 takes that of 3. Then 6 takes that of 1, and 7 goes to
    // the end.
    add(5);
    EXPECT_EQ(ids(), (std::vector{2, 5, 4}));
    add(6);
    add(7);
    EXPECT_EQ(ids(), (std::vector{6, 2, 5, 4, 7}));
    EXPECT_EQ(quests.Find(5)->QuestID, 5);
}
