/*
 * Spreads the calls over at most four threads, the caller's included, which draw indices from one
 * shared counter.
 */
#pragma once

#include <algorithm>
#include <atomic>
#include <thread>
#include <vector>

/// work(0) to work(count - 1), on a few processors at once.
template <class Work> void inParallel(int count, const Work& work)
{
    std::atomic<int> next = 0;
    auto workOn = [&] {
        for (int i = next++; i < count; i = next++) work(i);
    };
    // Declared last, so the threads are joined before the counter and the lambda go.
    std::vector<std::jthread> others;
    const int helpers = std::min({static_cast<int>(std::thread::hardware_concurrency()), 4, count}) - 1;
    for (int i = 0; i < helpers; ++i) others.emplace_back(workOn);
    workOn();
}
