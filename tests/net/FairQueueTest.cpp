/*
 * Checks that the queue shares execution time, not task counts, among prefixes. Tasks sleep, then
 * add their measured time and their prefix to the fixture. One thread runs them through the
 * io_context, so these records need no lock.
 */
#include "server/net/FairQueue.h"

#include <boost/asio/io_context.hpp>
#include <gtest/gtest.h>
#include <thread>

namespace server
{
using namespace std::chrono_literals;

namespace
{
class FairQueueTest : public testing::Test
{
protected:
    void push(const std::string& prefix, int count, std::chrono::milliseconds duration)
    {
        for (int i = 0; i < count; ++i)
            queue.push(prefix, context.get_executor(), [=, this] {
                const auto begin = std::chrono::steady_clock::now();
                std::this_thread::sleep_for(duration);
                used[prefix] += std::chrono::steady_clock::now() - begin;
                order += prefix;
            });
    }

    boost::asio::io_context context;
    FairQueue queue;
    std::map<std::string, std::chrono::steady_clock::duration> used;
    std::string order; // prefixes of the tasks, in the order of execution
};
} // namespace

TEST_F(FairQueueTest, SharesTheTimeAmongPrefixes)
{
    push("F", 10, 20ms); // expensive requests of a flood
    push("s", 50, 1ms);  // requests of a school behind one address
    while (std::ranges::count(order, 's') < 50) {
        context.run_one();
        if (order.ends_with('F')) continue;
        // This is checked only after a task of "s". The margin is two tasks of 20 ms: once "s" has
        // used 5 ms, "F" may have used 45 ms at most.
        EXPECT_LE(used.at("F"), used.at("s") + 40ms) << order;
    }
    context.run();
    EXPECT_EQ(order.size(), 60u);
}

TEST_F(FairQueueTest, LatePrefixHasNeitherCreditNorDebt)
{
    push("A", 100, 2ms);
    context.run_one();
    const size_t before = order.size();
    ASSERT_LT(before, 100u);
    push("B", 5, 2ms);
    context.run();
    const auto first = order.begin() + static_cast<ptrdiff_t>(order.find('B')),
               last = order.begin() + static_cast<ptrdiff_t>(order.rfind('B'));
    EXPECT_LE(order.find('B'), before + 2) << order;
    EXPECT_GE(std::count(first, last, 'A'), 1) << order;
    // Strict alternation puts 4 tasks of "A" between the first and the fifth "B". None would mean
    // credit for the time before "B" came; the limit of 15 tolerates uneven sleeps.
    EXPECT_LE(std::count(first, last, 'A'), 15) << order;
}
} // namespace server
