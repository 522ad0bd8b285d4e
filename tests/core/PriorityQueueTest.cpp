/*
 * Checks the order, the capacity and the errors of a queue whose lowest priority comes out first.
 */
#include "core/SafePriorityQueue.h"

#include <gtest/gtest.h>

#include <string>

TEST(PriorityQueue, OrdersByPriorityThenInsertion)
{
    SafePriorityQueue<std::string> queue(4);
    queue.Enqueue("c", 3);
    queue.Enqueue("a", -1);
    queue.Enqueue("b", -1);
    queue.Enqueue("d", INT64_MAX);
    EXPECT_THROW(queue.Enqueue("e", 0), std::length_error);
    // Now d has 0. First is a, inserted before b at -1, and moves to 1. Without c, the order is b
    // (-1), d (0), a (1).
    queue.UpdatePriority("d", 0);
    queue.UpdatePriority(queue.First(), 1);
    queue.Remove("c");
    EXPECT_THROW(queue.Remove("c"), std::invalid_argument);
    EXPECT_THROW(queue.Enqueue("a", 0), std::invalid_argument);

    std::string order;
    while (queue.Count() > 0) order += queue.Dequeue();
    EXPECT_EQ(order, "bda");
    EXPECT_THROW(queue.Dequeue(), std::out_of_range);
    EXPECT_FALSE(queue.Contains("a"));
}
