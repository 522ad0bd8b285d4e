#pragma once

#include <cstdint>

/// A millisecond tick for measuring, for any thread. It starts again from 0 after 24.8 days, so differences
/// are taken with Since and Between, never by subtracting.
class Timer
{
public:
    static constexpr uint32_t TickToSeconds = 1000;

    static uint32_t TickCount();
    static constexpr uint32_t Between(uint32_t start, uint32_t end) { return (end - start) & mask; }
    static uint32_t Since(uint32_t start) { return Between(start, TickCount()); }

private:
    static constexpr uint32_t mask = 0x7FFF'FFFF;
};
