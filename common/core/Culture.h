#pragma once

#include "engine/DateTime.h"

#include <memory>
#include <string>
#include <string_view>

/// Locale: how a language and country write numbers, money, dates and times.
class Culture
{
public:
    /// Returns the culture of a name such as "ko-KR"; en-US for an invalid name. A language alone gets its most likely country.
    static const Culture& of(std::string_view name);
    /// Returns the default culture of formatted texts, which follows the language that the player selects.
    static const Culture& current();
    static void setCurrent(const Culture& culture);

    const std::string& name() const { return name_; }
    /// Returns the language's own name: "English", "中文".
    std::string languageName() const;
    const std::string& groupSeparator() const { return groupSeparator_; }
    const std::string& decimalSeparator() const { return decimalSeparator_; }
    std::string currency(double amount) const;
    std::string shortTime(DateTime time) const;
    std::string shortDate(DateTime date) const;
    /// Formats the short date, and the time with seconds.
    std::string dateAndTime(DateTime time) const;

    explicit Culture(const std::string& name);
    ~Culture();

private:
    struct Formats;
    std::string name_, groupSeparator_, decimalSeparator_;
    std::unique_ptr<Formats> formats_;
};
