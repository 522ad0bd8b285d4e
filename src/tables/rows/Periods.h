#pragma once

#include "engine/DateTime.h"

/// Whether an event or an attendance runs at that moment.
template <class Row> bool isRunning(const Row& row, DateTime now)
{
    return row.IsEnable(now.year() * 10'000 + now.month() * 100 + now.day(),
                        now.hour() * 10'000 + now.minute() * 100 + now.second());
}
