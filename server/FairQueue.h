#pragma once

#include "engine/Guard.h"

#include <boost/asio/any_io_executor.hpp>
#include <boost/asio/steady_timer.hpp>
#include <chrono>
#include <deque>
#include <functional>
#include <map>
#include <string>

namespace server
{
/// Fair queue: runs tasks one after the other for each network prefix, so that a flood delays only its sender. While other
/// prefixes wait, the next task of a prefix is delayed by the duration of its last one.
class FairQueue
{
public:
    using Task = std::function<void()>;

    void push(const std::string& prefix, const boost::asio::any_io_executor& executor, Task task)
    {
        auto& tasks = tasks_[prefix];
        tasks.push_back(std::move(task));
        if (tasks.size() == 1) runNext(prefix, executor);
    }
    void clear() { tasks_.clear(); }

private:
    using Clock = std::chrono::steady_clock;

    void runNext(const std::string& prefix, const boost::asio::any_io_executor& executor)
    {
        constexpr std::chrono::milliseconds longestDelay(50);
        const auto begin = Clock::now();
        Guard("requests to the game service", tasks_.at(prefix).front());
        const Clock::duration taken = Clock::now() - begin;
        const auto delay = std::make_shared<boost::asio::steady_timer>(
            executor, tasks_.size() > 1 ? std::min<Clock::duration>(taken, longestDelay) : Clock::duration::zero());
        delay->async_wait([this, prefix, executor, delay](boost::system::error_code) {
            const auto known = tasks_.find(prefix);
            known->second.pop_front();
            known->second.empty() ? void(tasks_.erase(known)) : runNext(prefix, executor);
        });
    }

    std::map<std::string, std::deque<Task>> tasks_; // by prefix; the first task of each runs, or has just run
};
} // namespace server
