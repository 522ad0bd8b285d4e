#pragma once

#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

/// The device is in this time zone until the end of the test.
class TimeZone
{
public:
    explicit TimeZone(const char* zone)
    {
        if (const char* const now = getenv("TZ")) before_ = now;
        setenv("TZ", zone, 1);
        tzset();
    }
    ~TimeZone()
    {
        before_ ? setenv("TZ", before_->c_str(), 1) : unsetenv("TZ");
        tzset();
    }
    TimeZone(const TimeZone&) = delete;
    TimeZone& operator=(const TimeZone&) = delete;

private:
    std::optional<std::string> before_;
};
