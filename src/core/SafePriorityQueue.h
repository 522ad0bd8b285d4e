/*
 * Lets several threads share a PriorityQueue by holding one mutex during each call that reads or
 * changes its contents. Exceptions of the queue reach the caller, and the mutex is released then
 * too. Each call is atomic only by itself: after Count() or Contains(), another thread may change
 * the queue before the next call.
 */
#pragma once

#include "core/PriorityQueue.h"

#include <mutex>

/// Thread-safe PriorityQueue.
template <class T> class SafePriorityQueue
{
public:
    explicit SafePriorityQueue(size_t maxNodes) : queue(maxNodes) {}

    void Enqueue(const T& node, int64_t priority)
    {
        std::lock_guard lock(syncLock);
        queue.Enqueue(node, priority);
    }
    T Dequeue()
    {
        std::lock_guard lock(syncLock);
        return queue.Dequeue();
    }
    // Returns a copy, because a reference would outlive the lock, and another thread could remove
    // the node.
    T First() const
    {
        std::lock_guard lock(syncLock);
        return queue.First();
    }
    void Remove(const T& node)
    {
        std::lock_guard lock(syncLock);
        queue.Remove(node);
    }
    void UpdatePriority(const T& node, int64_t priority)
    {
        std::lock_guard lock(syncLock);
        queue.UpdatePriority(node, priority);
    }
    bool Contains(const T& node) const
    {
        std::lock_guard lock(syncLock);
        return queue.Contains(node);
    }
    void Clear()
    {
        std::lock_guard lock(syncLock);
        queue.Clear();
    }
    size_t Count() const
    {
        std::lock_guard lock(syncLock);
        return queue.Count();
    }
    // Needs no lock, because no method changes the limit after construction.
    size_t MaxSize() const { return queue.MaxSize(); }

private:
    mutable std::mutex syncLock;
    PriorityQueue<T> queue;
};
