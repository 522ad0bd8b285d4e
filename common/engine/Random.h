#pragma once

#include <cstdint>
#include <random>

/// The global random number generator; tests seed it. Main thread only.
class Random
{
public:
    static void seed(uint32_t seed) { engine().seed(seed); }
    /// Returns a number from `from` up to, but not including, `to`; `from` if the range is empty.
    static int range(int from, int to)
    {
        return to > from ? std::uniform_int_distribution<int>(from, to - 1)(engine()) : from;
    }
    static float range(float from, float to) { return from + (to - from) * value(); }
    /// Returns a number from 0 to 1.
    static float value() { return std::uniform_real_distribution<float>(0, 1)(engine()); }
    static std::mt19937& engine()
    {
        static std::mt19937 engine{std::random_device{}()};
        return engine;
    }
};
