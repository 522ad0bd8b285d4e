#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

/// A ring buffer of fixed capacity. Element 0 is the oldest. The memory is not initialised, so that the system
/// provides it only when elements are stored.
template <class T> class CircularBuffer
{
public:
    explicit CircularBuffer(size_t capacity) : capacity(capacity), buffer(std::make_unique_for_overwrite<T[]>(capacity))
    {
    }

    size_t Capacity() const { return capacity; }
    size_t Size() const { return size; }
    bool IsEmpty() const { return size == 0; }
    void Clear() { size = head = 0; }

    T& operator[](size_t index) { return buffer[slotOf(index)]; }
    const T& operator[](size_t index) const { return buffer[slotOf(index)]; }

    /// Appends all elements. Throws std::length_error, without a change, if they do not fit.
    void Put(std::span<const T> src)
    {
        if (src.size() > Capacity() - size)
            throw std::length_error("The buffer does not have sufficient capacity to put new items.");
        const size_t tail = slot(size), untilEnd = std::min(src.size(), Capacity() - tail);
        std::copy_n(src.begin(), untilEnd, buffer.get() + tail);
        std::copy(src.begin() + untilEnd, src.end(), buffer.get());
        size += src.size();
    }
    void Put(const T& item) { Put(std::span(&item, 1)); }

    /// Removes the `count` oldest elements. Throws std::out_of_range if there are fewer.
    void Skip(size_t count)
    {
        if (count > size)
            throw std::out_of_range("Data skip size is " + std::to_string(count) + ". Buffer size is " +
                                    std::to_string(size));
        size -= count;
        head = size == 0 ? 0 : slot(count);
    }
    /// Moves the oldest elements to `dst`, until `dst` is full or the buffer is empty. Returns the number of moved elements.
    size_t Get(std::span<T> dst)
    {
        const size_t count = std::min(dst.size(), size);
        CopyTo(0, dst.first(count));
        Skip(count);
        return count;
    }
    T Get()
    {
        if (IsEmpty()) throw std::out_of_range("The buffer is empty.");
        const T item = buffer[head];
        Skip(1);
        return item;
    }

    /// Copies elements from `index` on, without removing them.
    void CopyTo(size_t index, std::span<T> array) const
    {
        const auto [first, second] = GetSegments(index, array.size());
        std::copy(second.begin(), second.end(), std::copy(first.begin(), first.end(), array.begin()));
    }
    std::vector<T> ToArray() const
    {
        std::vector<T> array(size);
        CopyTo(0, array);
        return array;
    }
    /// Returns the memory of `length` elements from `offset` on. The second span is empty unless the elements wrap around the
    /// end of the buffer.
    std::array<std::span<const T>, 2> GetSegments(size_t offset, size_t length) const
    {
        if (offset > size || length > size - offset)
            throw std::out_of_range("The read count cannot be greater than the buffer size.");
        if (length == 0) return {};
        const size_t start = slot(offset), untilEnd = std::min(length, Capacity() - start);
        return {std::span(&buffer[start], untilEnd), std::span(&buffer[0], length - untilEnd)};
    }

private:
    size_t slot(size_t index) const { return (head + index) % Capacity(); }
    size_t slotOf(size_t index) const
    {
        if (index >= size)
            throw std::out_of_range("Cannot access index " + std::to_string(index) + ". " +
                                    (IsEmpty() ? "Buffer is empty" : "Buffer size is " + std::to_string(size)));
        return slot(index);
    }

    const size_t capacity;
    const std::unique_ptr<T[]> buffer;
    size_t size = 0, head = 0;
};
