#pragma once

#include <cstdint>

/// Thread-safe millisecond counter. Wraps around after about 25 days: calculate differences with Since() and Between().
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
