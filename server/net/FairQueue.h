#pragma once

#include "engine/Guard.h"

#include <boost/asio/any_io_executor.hpp>
#include <boost/asio/post.hpp>
#include <chrono>
#include <deque>
#include <functional>
#include <map>
#include <string>

namespace server
{
/// Fair queue of tasks, against denial of service. The network prefix that has used the least time comes next, so that a flood
/// mainly delays its sender. Runs tasks for 10 to 100 ms at a time, depending on how long the event loop's other work takes.
class FairQueue
{
public:
    using Task = std::function<void()>;

    void push(const std::string& prefix, const boost::asio::any_io_executor& executor, Task task)
    {
        Queue& queue = queues_[prefix];
        queue.tasks.push_back(std::move(task));
        if (queue.tasks.size() > 1) return;
        queue.used = std::max(queue.used, leastUsed_); // idle time earns no credit
        waiting_.emplace(queue.used, &queue);
        if (!std::exchange(isScheduled_, true)) schedule(executor);
    }
    void clear()
    {
        waiting_.clear();
        queues_.clear();
    }

private:
    using Clock = std::chrono::steady_clock;
    struct Queue
    {
        std::deque<Task> tasks; // the first one may be running
        Clock::duration used{};
    };

    void schedule(const boost::asio::any_io_executor& executor)
    {
        boost::asio::post(executor, [this, executor] {
            run();
            isScheduled_ = !waiting_.empty();
            if (isScheduled_) schedule(executor);
        });
    }

    void run()
    {
        constexpr Clock::duration shortest = std::chrono::milliseconds(10), longest = std::chrono::milliseconds(100);
        auto now = Clock::now();
        const auto begin = now, end = now + std::clamp(now - ended_ - (spent_ - spentBefore_), shortest, longest);
        while (!waiting_.empty() && now < end) {
            Queue& queue = *waiting_.begin()->second;
            leastUsed_ = queue.used;
            waiting_.erase(waiting_.begin());
            Guard("requests to the game service", queue.tasks.front());
            queue.tasks.pop_front();
            const auto taskBegin = std::exchange(now, Clock::now());
            queue.used += now - taskBegin;
            if (!queue.tasks.empty()) waiting_.emplace(queue.used, &queue);
        }
        ended_ = now;
        spentBefore_ = spent_ += now - begin;
        std::erase_if(queues_, [this](const auto& entry) {
            return entry.second.tasks.empty() && (waiting_.empty() || entry.second.used <= leastUsed_);
        });
    }

    std::map<std::string, Queue> queues_;            // by network prefix
    std::multimap<Clock::duration, Queue*> waiting_; // queues with tasks, by used time
    Clock::duration leastUsed_{};                    // used time of the prefix that was served last
    Clock::time_point ended_ = Clock::now();         // end of the last run
    bool isScheduled_ = false;
    inline static Clock::duration spent_{}; // time of all fair queues, which does not count as the rest of a pass
    Clock::duration spentBefore_ = spent_;  // value of spent_ at the end of the last run
};
} // namespace server
