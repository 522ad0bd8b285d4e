#pragma once

#include "engine/DateTime.h"

#include <string>

/// Converts a time of day from table format (hhmmss) to the time since midnight.
inline TimeSpan sinceMidnight(int32_t clock)
{
    return TimeSpan::seconds(clock / 10000 * 3600 + clock / 100 % 100 * 60 + clock % 100);
}

/// The earliest end date (yyyymmdd) that periodText() treats as no end.
constexpr int32_t endless = 20990000;

/// Formats a period, such as "2026.5.1~2026.5.31". Empty if a date is not set or the period has no end.
inline std::string periodText(int32_t start, int32_t end)
{
    const auto text = [](int32_t date) {
        return std::to_string(date / 10'000) + '.' + std::to_string(date / 100 % 100) + '.' +
               std::to_string(date % 100);
    };
    return start != 0 && end != 0 && end < endless ? text(start) + '~' + text(end) : "";
}

/// Whether `now` is within the period of an event or an attendance reward.
template <class Row> bool isRunning(const Row& row, DateTime now)
{
    return row.IsEnable(now.year() * 10'000 + now.month() * 100 + now.day(),
                        now.hour() * 10'000 + now.minute() * 100 + now.second());
}
