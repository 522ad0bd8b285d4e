#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

/// One value for each index; any other index gives the neutral value.
template <class T, size_t N> struct Lookup
{
    std::array<T, N> values;
    T neutral{};

    constexpr const T& operator[](int64_t i) const { return i >= 0 && i < int64_t(N) ? values[i] : neutral; }
};
