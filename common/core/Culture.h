#pragma once

#include "engine/DateTime.h"

#include <memory>
#include <string>
#include <string_view>

/// How a language and country write numbers, money, dates and times.
class Culture
{
public:
    /// The one of a name such as "ko-KR"; a language alone gets its most likely country.
    static const Culture& of(std::string_view name);
    /// That of the player, who sees it in every formatted text. It follows the language that he chooses.
    static const Culture& current();
    static void setCurrent(const Culture& culture);

    const std::string& name() const { return name_; }
    /// As its speakers call it: "English", "中文".
    std::string languageName() const;
    const std::string& groupSeparator() const { return groupSeparator_; }
    const std::string& decimalSeparator() const { return decimalSeparator_; }
    std::string currency(double amount) const;
    std::string shortTime(DateTime time) const;
    std::string shortDate(DateTime date) const;
    /// The short date and the time with its seconds.
    std::string dateAndTime(DateTime time) const;

    explicit Culture(const std::string& name);
    ~Culture();

private:
    struct Formats;
    std::string name_, groupSeparator_, decimalSeparator_;
    std::unique_ptr<Formats> formats_;
};
