/*
 * Tests whether a schedule is open at a given moment, and fills a schedule row from server data.
 * Both methods list the days from Sunday on and keep times as hhmmss numbers.
 */
#include "tables/rows/ZoneRows.h"

#include "net/protocol/records/Groups.h"
#include "tables/rows/Periods.h"

#include <stdexcept>

bool _TABLE_SCHEDULE::CheckEnable(DateTime now, int32_t serviceStep, TimeSpan& remaintime) const
{
    const int32_t days[] = {dwSunday, dwMonday, dwTuesday, dwWednesday, dwThursday, dwFriday, dwSaturday};
    if (serviceStep < dwServiceStep || !days[now.dayOfWeek()]) return false;

    remaintime = {};
    // 18:30:05 becomes 183005, which compares directly with the stored times; both limits are
    // inclusive.
    const int32_t time = now.hour() * 10000 + now.minute() * 100 + now.second();
    if (time < dwopentime || time > dwendtime) return false;
    // 240000 is no time of day, so the remaining time then counts to 23:59:59.
    const int32_t end = dwendtime >= 240000 ? 235959 : dwendtime;
    const TimeSpan closing = sinceMidnight(end);
    remaintime = closing - now.timeOfDay();
    return true;
}

void _TABLE_SCHEDULE::SetSchedule(const _ARENA_SCHEDULE& scheduleData)
{
    // dwServiceStep is not set here and keeps its value.
    dwID = scheduleData.nID;
    dwzoneID = scheduleData.nZoneID;
    int32_t* const days[] = {&dwSunday, &dwMonday, &dwTuesday, &dwWednesday, &dwThursday, &dwFriday, &dwSaturday};
    for (size_t i = 0; i < std::size(days); ++i) *days[i] = scheduleData.nDays[i];
    dwopentime = scheduleData.nOpenTime;
    dwendtime = scheduleData.nCloseTime;
    dwopendaytime1 = scheduleData.nOpenTime1;
    dwendtime1 = scheduleData.nCloseTime1;
    dwopendaytime2 = scheduleData.nOpenTime2;
    dwendtime2 = scheduleData.nCloseTime2;
}
