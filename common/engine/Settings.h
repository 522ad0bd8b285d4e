#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

/// Persistent key-value store for texts, integers and fractions, in one file under App::dataPath(). The getters return
/// `fallback` if the value is missing or has another type.
///
///     std::string cookie = Settings::text("SessionCookie");
///     Settings::setInteger("MainServerId", id);
///     Settings::save();
///
/// Main thread only. Other threads store values through Frame::post().
class Settings
{
public:
    /// Declares that a setting belongs to the player and not to one host, such as the language:
    ///
    ///     const Settings::OfPlayer languageIsKept(Localization::settingsKey);
    struct OfPlayer
    {
        explicit OfPlayer(const char* key);
    };

    static std::string text(std::string_view key, std::string fallback = {});
    static int64_t integer(std::string_view key, int64_t fallback = 0);
    static double fraction(std::string_view key, double fallback = 0);

    static void setText(std::string_view key, std::string value); // UTF-8
    static void setInteger(std::string_view key, int64_t value);
    static void setFraction(std::string_view key, double value);

    static bool has(std::string_view key);
    static void remove(std::string_view key);
    static void removeAll();

    /// Writes all changes to disk, safe against power failures. On failure, logs the error, keeps the old
    /// file, and returns false.
    static bool save();

    /// Saves all changes, makes `folder` the App::dataPath(), and copies the settings that belong to the player to it.
    static void changeFolder(const std::filesystem::path& folder);
};
