/*
 * Finds a boss's next spawn in its weekly timetable.
 */
#include "tables/rows/CreatureRows.h"

DateTime _TABLE_ADVENT_MONSTER::NextTime(DateTime now) const
{
    // Indexed by dayOfWeek, with Sunday as 0.
    const int32_t days[] = {dwSunday, dwMonday, dwTuesday, dwWednesday, dwThursday, dwFriday, dwSaturday};
    // Day 7 is today's weekday again, for a boss whose only spawn day is today and whose hours
    // have passed.
    for (int day = 0; day <= 7; ++day) {
        const DateTime date = now.date() + TimeSpan::days(day);
        for (const int32_t hour : dwAdventTime)
            if (const DateTime time = date + TimeSpan::hours(hour); hour && days[date.dayOfWeek()] && time > now)
                return time;
    }
    return now;
}
