#pragma once

#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

/// Sets the time zone of the process until the end of its scope.
class TimeZone
{
public:
    explicit TimeZone(const char* zone)
    {
        if (const char* const now = getenv("TZ")) before_ = now;
        setenv("TZ", zone, 1);
        tzset();
    }
    // Not inlined: g++ 14 would warn about optional objects of this class.
    [[gnu::noinline]] ~TimeZone()
    {
        before_ ? setenv("TZ", before_->c_str(), 1) : unsetenv("TZ");
        tzset();
    }
    TimeZone(const TimeZone&) = delete;
    TimeZone& operator=(const TimeZone&) = delete;

private:
    std::optional<std::string> before_;
};
