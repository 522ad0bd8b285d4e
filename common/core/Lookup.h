#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

/// A constant array that returns `neutral` for an index out of range.
template <class T, size_t N> struct Lookup
{
    std::array<T, N> values;
    T neutral{};

    constexpr const T& operator[](int64_t i) const { return i >= 0 && i < int64_t(N) ? values[i] : neutral; }
};
