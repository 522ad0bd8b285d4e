#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// The small values that outlive the program, by key: texts, whole numbers and fractions. They are read from
/// one file under App::dataPath() on first use. A value of another kind than asked for counts as missing.
///
///     std::string cookie = Settings::text("SessionCookie");
///     Settings::setInteger("MainServerId", id);
///     Settings::save();
///
/// Main thread only. Another thread gets what it needs to know when it is started, and hands over what is to
/// be stored with Frame::post.
class Settings
{
public:
    static std::string text(std::string_view key, std::string fallback = {});
    static int64_t integer(std::string_view key, int64_t fallback = 0);
    static double fraction(std::string_view key, double fallback = 0);

    static void setText(std::string_view key, std::string value); // UTF-8
    static void setInteger(std::string_view key, int64_t value);
    static void setFraction(std::string_view key, double value);

    static bool has(std::string_view key);
    static void remove(std::string_view key);
    static void removeAll();

    /// Until this is called, changes are in memory only. Afterwards they survive a power cut. False when they
    /// could not be written; the log says why, and the file is as it was.
    static bool save();
};
