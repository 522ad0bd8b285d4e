/*
 * Converts between the digit-packed dates of the protocol and DateTime, and measures the time left
 * against the server's clock. The other functions build on GetDateTime(), which turns an unset or
 * invalid date into the current time instead of failing.
 */
#include "player/Dates.h"

#include "net/protocol/records/User.h"
#include "player/ServerClock.h"

#include <stdexcept>

namespace
{
DateTime now() { return ServerClock::now(); }
} // namespace

DateTime GetDateTime(const _DATETIME& date)
{
    // Only the day decides here, so a time without a day is ignored, although IsDateTime() counts
    // it as set.
    if (date.nDate == 0) return now();
    try {
        // For example, 20240110 and 90507 give 2024, 1, 10 and 9, 5, 7.
        return DateTime(date.nDate / 10000, date.nDate / 100 % 100, date.nDate % 100, date.nTime / 10000,
                        date.nTime / 100 % 100, date.nTime % 100);
    } catch (const std::out_of_range&) { // an invalid date counts as none
        return now();
    }
}

void SetDateTime(_DATETIME& date, DateTime time)
{
    date.nDate = time.year() * 10000 + time.month() * 100 + time.day();
    date.nTime = time.hour() * 10000 + time.minute() * 100 + time.second();
}

DateTime GetDateTime(const _USER_DATA& user, eDATETIME type) { return GetDateTime(user.DateTime.at(+type)); }

DateTime GetDateTime(_USER_DATA& user, eDATETIME type, const _DATETIME& newDate)
{
    user.DateTime.at(+type) = newDate;
    return GetDateTime(newDate);
}

bool IsDateTime(const _USER_DATA& user, eDATETIME type)
{
    const _DATETIME& date = user.DateTime.at(+type);
    return date.nDate != 0 || date.nTime != 0;
}

bool IsRemainTime(const _DATETIME& date) { return RemainTime(date) > TimeSpan(); }

// An unset or invalid date leaves about zero.
TimeSpan RemainTime(const _DATETIME& date) { return GetDateTime(date) - now(); }

bool IsRemainTime(const _DATETIME& date, eLIMITTYPE limitType, TimeSpan& remainTime)
{
    remainTime = {};
    // Limits end at a day boundary, so the time of day is dropped first.
    DateTime end = GetDateTime(date).date();
    switch (limitType) {
    case eLIMITTYPE::eLIMITTYPE_DAY: end = end + TimeSpan::days(1); break;
    case eLIMITTYPE::eLIMITTYPE_WEEK: end = end + TimeSpan::days(7 - end.dayOfWeek()); break;
    // Going back to the first day before adding a month avoids days that the next month lacks:
    // January 31 becomes January 1, then February 1.
    case eLIMITTYPE::eLIMITTYPE_MONTH: end = (end - TimeSpan::days(end.day() - 1)).addMonths(1); break;
    default: return false;
    }
    remainTime = end - now();
    return remainTime > TimeSpan();
}

std::string ToString2(const _DATETIME& date) { return std::to_string(date.nDate) + ' ' + std::to_string(date.nTime); }
