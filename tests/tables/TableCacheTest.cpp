/*
 * Checks when a TableCache asks its query function and which rows it keeps. Lookups by key fall
 * back to that function, and asked records each call.
 */
#include "tables/TableCache.h"
#include "tables/rows/SocialRows.h"
#include "tables/ValueType.h"

#include <gtest/gtest.h>

TEST(TableCache, CachesFoundRowsButNotMissingOnes)
{
    TableCache<_TABLE_COUPLE> table("couples");
    EXPECT_EQ(table.TryGetValue(5), nullptr) << "without a query function";

    std::vector<uint32_t> asked;
    table.SetQueryFunction([&](const TableCacheBase& cache, uint32_t key) -> RowPointer {
        EXPECT_EQ(cache.tableName, "couples");
        asked.push_back(key);
        if (key == 13) throw std::runtime_error("the disk is on fire");
        if (key > 10) return {};
        RowPointer row = makeRow(cache.row);
        static_cast<_TABLE_COUPLE*>(row.get())->dwID = key;
        return row;
    });
    const _TABLE_COUPLE* five = table.Find(5);
    ASSERT_NE(five, nullptr);
    EXPECT_EQ(five->dwID, 5u);
    EXPECT_EQ(table.TryGetValue(5), five);
    EXPECT_EQ(&table[5], five);
    EXPECT_EQ(table.Find(0), nullptr);
    EXPECT_EQ(table.Find(-5), nullptr);
    EXPECT_FALSE(table.ContainsKeyWithCache(3));
    EXPECT_TRUE(table.ContainsKey(3));
    EXPECT_FALSE(table.ContainsKey(11));
    EXPECT_FALSE(table.ContainsKey(11));
    EXPECT_EQ(table.TryGetValue(13), nullptr);
    EXPECT_THROW(table[13], std::out_of_range);
    // Key 5 is asked for once since its row was kept, while 11 and 13 are asked for twice because
    // neither an absent row nor a failed query is remembered. Keys 0 and -5 and
    // ContainsKeyWithCache do not reach the function.
    EXPECT_EQ(asked, (std::vector<uint32_t>{5, 3, 11, 11, 13, 13}));
    EXPECT_THROW(table.Add(5, {}), std::invalid_argument);

    EXPECT_EQ(table.Keys(), (std::vector<uint32_t>{3, 5}));
    // Values returns a list of its own, so adding rows 8 and 10 leaves this loop intact. Rows come
    // in ascending order of their keys, not in the order of reading.
    for (const _TABLE_COUPLE* row : table.Values()) table.Find(row->dwID + 5); // reads more rows during the iteration
    EXPECT_EQ(table.Values().back()->dwID, 10u);

    table.Clear();
    EXPECT_EQ(table.Count(), 0u);
    EXPECT_EQ(five->dwID, 5u) << "held rows stay valid";
}
