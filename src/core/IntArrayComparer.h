/*
 * Compares integer arrays by length and elements, and gives equal arrays the same hash.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <span>

/// Equality and hash of integer arrays by content.
class IntArrayComparer
{
public:
    static bool Equals(std::span<const int32_t> x, std::span<const int32_t> y)
    {
        return std::equal(x.begin(), x.end(), y.begin(), y.end());
    }
    static int32_t GetHashCode(std::span<const int32_t> obj)
    {
        // XOR ignores order: {1, 2} and {2, 1} both give 3, and {5, 5} gives 0 like an empty
        // array.
        int32_t hash = 0;
        for (const int32_t number : obj) hash ^= number;
        return hash;
    }
};
