#pragma once

#include "engine/DateTime.h"

/// A time of the day as the tables have it, as hhmmss.
inline TimeSpan sinceMidnight(int32_t clock)
{
    return TimeSpan::seconds(clock / 10000 * 3600 + clock / 100 % 100 * 60 + clock % 100);
}

/// Whether an event or an attendance runs at that moment.
template <class Row> bool isRunning(const Row& row, DateTime now)
{
    return row.IsEnable(now.year() * 10'000 + now.month() * 100 + now.day(),
                        now.hour() * 10'000 + now.minute() * 100 + now.second());
}
