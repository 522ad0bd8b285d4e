#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A duration in ticks of 100 nanoseconds.
struct TimeSpan
{
    static constexpr int64_t ticksPerSecond = 10'000'000;

    int64_t ticks = 0;

    static constexpr TimeSpan seconds(double n) { return {static_cast<int64_t>(n * ticksPerSecond)}; }
    static constexpr TimeSpan minutes(double n) { return seconds(n * 60); }
    static constexpr TimeSpan hours(double n) { return seconds(n * 3600); }
    static constexpr TimeSpan days(double n) { return seconds(n * 86400); }

    constexpr double totalSeconds() const { return static_cast<double>(ticks) / ticksPerSecond; }
    constexpr double totalHours() const { return totalSeconds() / 3600; }

    // Components of "1 day, 02:03:04.005".
    constexpr int days() const { return static_cast<int>(ticks / (86400 * ticksPerSecond)); }
    constexpr int hours() const { return static_cast<int>(ticks / (3600 * ticksPerSecond) % 24); }
    constexpr int minutes() const { return static_cast<int>(ticks / (60 * ticksPerSecond) % 60); }
    constexpr int seconds() const { return static_cast<int>(ticks / ticksPerSecond % 60); }
    constexpr int milliseconds() const { return static_cast<int>(ticks / 10'000 % 1000); }

    friend constexpr auto operator<=>(const TimeSpan&, const TimeSpan&) = default;
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
    constexpr TimeSpan operator-() const { return {-ticks}; }
};

/// A date and time of day, as ticks of 100 nanoseconds since 0001-01-01, without a time zone.
struct DateTime
{
    static constexpr int64_t maxTicks = 3'155'378'975'999'999'999; // the end of the year 9999

    int64_t ticks = 0;

    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks) : ticks(ticks) {}
    /// Throws std::out_of_range for a date such as 30 February, or a time such as 24:00.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);

    static constexpr DateTime min() { return DateTime(); }
    static constexpr DateTime max() { return DateTime(maxTicks); }
    static DateTime fromUnix(double seconds);
    double toUnix() const;

    int year() const;
    int month() const;
    int day() const;
    int dayOfWeek() const; // Sunday is 0
    int dayOfYear() const;
    int hour() const { return timeOfDay().hours(); }
    int minute() const { return timeOfDay().minutes(); }
    int second() const { return timeOfDay().seconds(); }
    int millisecond() const { return timeOfDay().milliseconds(); }

    constexpr TimeSpan timeOfDay() const { return {ticks % (86400 * TimeSpan::ticksPerSecond)}; }
    constexpr DateTime date() const { return DateTime(ticks - timeOfDay().ticks); }
    /// Adds `months`. If the resulting month lacks the day, such as 31 April, returns the last day of that month.
    DateTime addMonths(int months) const;

    /// Formats the date and time with a pattern such as "yyyy-MM-dd HH:mm:ss.fff".
    std::string text(std::string_view pattern) const;
    /// Parses a text that matches `pattern` exactly; see text(). Returns nullopt if the text does not match or is no valid
    /// date.
    static std::optional<DateTime> parse(std::string_view text, std::string_view pattern);

    /// Converts UTC to the device's time zone.
    DateTime toLocal() const;
    /// Converts a time in the device's time zone to UTC.
    DateTime toUniversal() const;

    friend constexpr auto operator<=>(const DateTime&, const DateTime&) = default;
    friend constexpr DateTime operator+(DateTime a, TimeSpan b) { return DateTime(a.ticks + b.ticks); }
    friend constexpr DateTime operator-(DateTime a, TimeSpan b) { return DateTime(a.ticks - b.ticks); }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
};
