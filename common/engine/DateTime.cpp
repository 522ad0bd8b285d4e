/*
 * Converts between one tick count and calendar fields, text, Unix time and the device's time zone.
 * Calendar work goes through the day count of std::chrono, shifted by unixDay, while the time of
 * day is the remainder of the ticks within a day. Formatting and parsing walk the pattern with the
 * same helper, and parsing ends in the constructor, which checks the ranges.
 */
#include "engine/DateTime.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <ctime>
#include <stdexcept>

using namespace std::chrono;

namespace
{
constexpr int64_t ticksPerDay = 86400 * TimeSpan::ticksPerSecond;
constexpr int64_t unixDay = 719'162; // days from 0001-01-01 to 1970-01-01

// Needs ticks of zero or more: the division rounds toward zero, so an earlier time could land a
// day late.
year_month_day calendarDay(int64_t ticks) { return sys_days(std::chrono::days(ticks / ticksPerDay - unixDay)); }

int64_t ticksOf(year_month_day day) { return (sys_days(day).time_since_epoch().count() + unixDay) * ticksPerDay; }
} // namespace

DateTime::DateTime(int y, int m, int d, int hour, int minute, int second, int millisecond)
{
    const year_month_day day{std::chrono::year(y), std::chrono::month(static_cast<unsigned>(m)),
                             std::chrono::day(static_cast<unsigned>(d))};
    auto within = [](int value, int end) { return value >= 0 && value < end; };
    if (y < 1 || y > 9999 || !day.ok() || !within(hour, 24) || !within(minute, 60) || !within(second, 60) ||
        !within(millisecond, 1000))
        throw std::out_of_range("no such date or time");
    ticks = ticksOf(day) + ((hour * 60LL + minute) * 60 + second) * TimeSpan::ticksPerSecond + millisecond * 10'000LL;
}

DateTime DateTime::fromUnix(double seconds)
{
    // Rounds to whole microseconds of ten ticks, because a double near today's Unix time cannot
    // resolve single ticks: 0.1234567 becomes 123,457 microseconds, or 1,234,570 ticks.
    return DateTime(unixDay * ticksPerDay + std::llround(seconds * 1e6) * 10);
}

double DateTime::toUnix() const
{
    // The subtraction is done in integers, since the full tick count of a present-day date exceeds
    // 2^53 and would lose digits as a double.
    return static_cast<double>(ticks - unixDay * ticksPerDay) / TimeSpan::ticksPerSecond;
}

int DateTime::year() const { return static_cast<int>(calendarDay(ticks).year()); }
int DateTime::month() const { return static_cast<int>(static_cast<unsigned>(calendarDay(ticks).month())); }
int DateTime::day() const { return static_cast<int>(static_cast<unsigned>(calendarDay(ticks).day())); }
// Day 0 is a Monday, hence the + 1. For 1970-01-01, (719,162 + 1) % 7 is 4, a Thursday.
int DateTime::dayOfWeek() const { return static_cast<int>((ticks / ticksPerDay + 1) % 7); }
int DateTime::dayOfYear() const { return (date() - DateTime(year(), 1, 1)).days() + 1; }

DateTime DateTime::addMonths(int months) const
{
    year_month_day day = calendarDay(ticks) + std::chrono::months(months);
    // The sum keeps the day number even if the month lacks it; without this line, ticksOf() would
    // carry 31 April over to 1 May.
    if (!day.ok()) day = day.year() / day.month() / last;
    return DateTime(ticksOf(day) + timeOfDay().ticks);
}

namespace
{
/// Calls part(letter, length) for each repeated pattern letter, such as "yyyy", and literal(character) for each other
/// character. Stops and returns false when one of these calls returns false.
template <class Part, class Literal> bool forEachPart(std::string_view pattern, Part part, Literal literal)
{
    for (size_t i = 0, end; i < pattern.size(); i = end) {
        end = std::min(pattern.find_first_not_of(pattern[i], i), pattern.size());
        constexpr std::string_view letters = "yMdHmsf";
        if (letters.find(pattern[i]) == letters.npos) end = i + 1;
        // "yyyy-MM" gives part('y', 4), literal('-') and part('M', 2). A lone letter is a literal,
        // so "H:mm" contains no hour.
        if (end > i + 1 ? !part(pattern[i], end - i) : !literal(pattern[i])) return false;
    }
    return true;
}
} // namespace

std::string DateTime::text(std::string_view pattern) const
{
    std::string result;
    auto part = [&](char letter, size_t digits) {
        const int value = letter == 'y'   ? year()
                          : letter == 'M' ? month()
                          : letter == 'd' ? day()
                          : letter == 'H' ? hour()
                          : letter == 'm' ? minute()
                          : letter == 's' ? second()
                                          : millisecond();
        const std::string number = std::to_string(value);
        // Pads but does not cut: "MM" turns 3 into "03", while "yy" still writes 2024 in full. The
        // comparison keeps the unsigned subtraction from wrapping.
        result.append(digits > number.size() ? digits - number.size() : 0, '0') += number;
        return true;
    };
    forEachPart(pattern, part, [&](char c) { return result += c, true; });
    return result;
}

std::optional<DateTime> DateTime::parse(std::string_view text, std::string_view pattern)
{
    // Fields that the pattern lacks keep these values, so "HH:mm" yields a time on 0001-01-01.
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
    auto part = [&](char letter, size_t digits) {
        int& value = letter == 'y'   ? year
                     : letter == 'M' ? month
                     : letter == 'd' ? day
                     : letter == 'H' ? hour
                     : letter == 'm' ? minute
                     : letter == 's' ? second
                                     : millisecond;
        const std::string_view number = text.substr(0, digits);
        text.remove_prefix(number.size());
        auto [end, error] = std::from_chars(number.begin(), number.end(), value);
        // Refuses a text that ends early, a partial number such as "1a", and "-5", which
        // from_chars accepts.
        return number.size() == digits && error == std::errc() && end == number.end() && value >= 0;
    };
    auto literal = [&](char c) {
        const bool same = text.starts_with(c);
        text.remove_prefix(same);
        return same;
    };
    if (!forEachPart(pattern, part, literal) || !text.empty()) return std::nullopt;
    try {
        return DateTime(year, month, day, hour, minute, second, millisecond);
    } catch (const std::out_of_range&) {
        return std::nullopt;
    }
}

DateTime DateTime::toLocal() const
{
    // Rounds down, as a plain cast would move times before 1970 to the following second. The
    // fraction survives because the offset is added to the original ticks.
    const time_t seconds = static_cast<time_t>(std::floor(toUnix()));
    tm local{};
    localtime_r(&seconds, &local);
    return *this + TimeSpan::seconds(static_cast<double>(local.tm_gmtoff));
}

DateTime DateTime::toUniversal() const
{
    tm local{};
    local.tm_year = year() - 1900;
    local.tm_mon = month() - 1;
    local.tm_mday = day();
    local.tm_hour = hour();
    local.tm_min = minute();
    local.tm_sec = second();
    // A negative value lets mktime decide whether summer time applies; it then fills in tm_gmtoff.
    local.tm_isdst = -1;
    mktime(&local);
    return *this - TimeSpan::seconds(static_cast<double>(local.tm_gmtoff));
}
