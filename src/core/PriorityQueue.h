/*
 * Keeps the entries in a set sorted by priority and arrival number, and a map from each node to
 * its place in that set. The map lets Remove() and UpdatePriority() reach a node without searching
 * the set. Both containers must change together and hold the same nodes. A duplicate, a missing
 * node, or a full or empty queue throws before anything changes.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <limits>
#include <set>
#include <stdexcept>
#include <tuple>
#include <unordered_map>

/// Priority queue, lowest priority value first, and first in, first out (FIFO) for equal values. Contains each node (for
/// example a pointer) only once.
template <class T, class Priority = int64_t> class PriorityQueue
{
public:
    explicit PriorityQueue(size_t maxNodes = std::numeric_limits<size_t>::max()) : maxNodes_(maxNodes) {}

    void Enqueue(const T& node, Priority priority)
    {
        if (Count() == maxNodes_) throw std::length_error("the queue is full");
        if (Contains(node)) throw std::invalid_argument("the node is in the queue already");
        // The arrival number makes each entry unique, so nodes of equal priority do not displace
        // each other in the set.
        places_[node] = entries_.insert({priority, next_++, node}).first;
    }
    T Dequeue()
    {
        // A copy, because Remove() destroys the entry that First() refers to.
        const T node = First();
        Remove(node);
        return node;
    }
    const T& First() const
    {
        if (entries_.empty()) throw std::out_of_range("the queue is empty");
        return entries_.begin()->node;
    }
    void Remove(const T& node)
    {
        const auto place = places_.find(node);
        if (place == places_.end()) throw std::invalid_argument("the node is not in the queue");
        // Both erasures use iterators, so `node` is not read again after its entry is gone, even
        // if it refers into the set.
        entries_.erase(place->second);
        places_.erase(place);
    }
    void UpdatePriority(const T& node, Priority priority)
    {
        const T kept = node; // a copy, because `node` may refer to First()
        Remove(kept);
        // The node gets a new arrival number and so goes behind others of equal priority, even if
        // its own is unchanged.
        Enqueue(kept, priority);
    }
    bool Contains(const T& node) const { return places_.contains(node); }
    void Clear()
    {
        entries_.clear();
        places_.clear();
    }
    size_t Count() const { return entries_.size(); }
    size_t MaxSize() const { return maxNodes_; }

private:
    struct Entry
    {
        Priority priority;
        uint64_t arrival;
        T node;
        bool operator<(const Entry& other) const
        {
            // As (priority, arrival): (1, 7) comes before (2, 3), which comes before (2, 5).
            return std::tie(priority, arrival) < std::tie(other.priority, other.arrival);
        }
    };

    size_t maxNodes_;
    uint64_t next_ = 0;
    std::set<Entry> entries_;
    // Set iterators stay valid while other entries are inserted or erased.
    std::unordered_map<T, typename std::set<Entry>::const_iterator> places_;
};
