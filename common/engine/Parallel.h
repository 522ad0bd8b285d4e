#pragma once

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

/// Calls work(0) to work(count - 1) on up to four threads. After an exception, starts no further
/// calls, and rethrows the exception.
template <class Work> void inParallel(int count, const Work& work)
{
    std::atomic<int> next = 0;
    std::exception_ptr failure;
    std::once_flag failed;
    auto workOn = [&] {
        try {
            for (int i = next++; i < count; i = next++) work(i);
        } catch (...) {
            next = count;
            std::call_once(failed, [&] { failure = std::current_exception(); });
        }
    };
    std::vector<std::jthread> others;
    const int helpers = std::min({static_cast<int>(std::thread::hardware_concurrency()), 4, count}) - 1;
    for (int i = 0; i < helpers; ++i) others.emplace_back(workOn);
    workOn();
    others.clear(); // joins the threads
    if (failure) std::rethrow_exception(failure);
}
