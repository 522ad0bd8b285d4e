#pragma once

#include <cstdint>
#include <random>

/// The one source of random numbers; a test seeds it. Main thread only.
class Random
{
public:
    static void seed(uint32_t seed) { engine().seed(seed); }
    /// From `from` up to, but not including, `to`; `from` when there is nothing between.
    static int range(int from, int to)
    {
        return to > from ? std::uniform_int_distribution<int>(from, to - 1)(engine()) : from;
    }
    static float range(float from, float to) { return from + (to - from) * value(); }
    /// From 0 to 1.
    static float value() { return std::uniform_real_distribution<float>(0, 1)(engine()); }
    static std::mt19937& engine()
    {
        static std::mt19937 engine{std::random_device{}()};
        return engine;
    }
};
