/*
 * Converts seconds to milliseconds and keeps the low 31 bits, so 2147483648 gives 0.
 */
#include "core/Timer.h"

#include "engine/Time.h"

uint32_t Timer::TickCount()
{
    return static_cast<uint32_t>(static_cast<uint64_t>(Time::real() * TickToSeconds) & mask);
}
