#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <utility>

/// Thread-safe FIFO queue for several producers and consumers.
template <class T> class ConcurrentQueue
{
public:
    void push(T item)
    {
        std::lock_guard lock(mutex_);
        items_.push_back(std::move(item));
    }

    /// Removes and returns the oldest element. None if the queue is empty.
    std::optional<T> take()
    {
        std::lock_guard lock(mutex_);
        if (items_.empty()) return std::nullopt;
        std::optional<T> item(std::move(items_.front()));
        items_.pop_front();
        return item;
    }

    size_t size() const
    {
        std::lock_guard lock(mutex_);
        return items_.size();
    }

    void clear()
    {
        std::lock_guard lock(mutex_);
        items_.clear();
    }

private:
    mutable std::mutex mutex_;
    std::deque<T> items_;
};
