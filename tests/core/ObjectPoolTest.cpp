/*
 * Checks that a pool makes objects on demand, calls its hooks on the way out and back, reuses
 * returned objects in the order of their return, and can serve several threads.
 */
#include "core/ObjectPool.h"

#include <gtest/gtest.h>

#include <thread>

TEST(ObjectPool, ReusesTheObjectReturnedFirst)
{
    std::string hooks;
    ObjectPool<int> pool([&](int& item) { hooks += "out" + std::to_string(item); },
                         [&](int& item) {
                             hooks += "back" + std::to_string(item) + " ";
                             item = 0;
                         });
    const auto first = pool.GetObject(), second = pool.GetObject();
    EXPECT_EQ(hooks, "out0out0");
    hooks.clear();
    *first = 1;
    *second = 2;
    // The second object goes back first, so a queue hands it out next, where a stack would give
    // the first. The hook sees 2 before it resets the item, hence "back2" and later "out0".
    pool.PutObject(second);
    pool.PutObject(first);
    EXPECT_EQ(pool.GetObject(), second);
    EXPECT_EQ(hooks, "back2 back1 out0");
}

TEST(ObjectPool, ThreadsNeverShareAnObject)
{
    ObjectPool<std::atomic<int>> pool;
    std::atomic<int> clashes = 0;
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int n = 0; n < 2000; ++n) {
                auto item = pool.GetObject();
                // A 1 already in the item means that another thread holds it too.
                if (item->exchange(1) != 0) ++clashes;
                item->store(0);
                pool.PutObject(std::move(item));
            }
        });
    // Destroying the threads joins them, so the count is final when it is read.
    threads.clear();
    EXPECT_EQ(clashes, 0);
}
