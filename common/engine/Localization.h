#pragma once

#include "engine/Callback.h"

#include <string>
#include <string_view>
#include <vector>

/// Localized texts by term. Main thread only.
///
///     label->setText(Localization::text("DownloadErrorTitle"));
///
/// Format of the text files:
///
///     # A comment.
///     language en = English
///     language zh-TW = Chinese (Traditional)
///
///     [ExitMsg]
///     en = Do you want to leave the game?\nYour progress is saved.
///     zh-TW = 確定要離開遊戲嗎？\n進度已儲存。
///
/// \n is a line break; there are no other escapes. An empty text counts as missing.
class Localization
{
public:
    struct Language
    {
        std::string code; // "zh-TW"
        std::string name; // "Chinese (Traditional)"
    };

    /// Returns the text in the current language, else in the first language that has one; the term itself if it is unknown.
    static std::string text(std::string_view term);
    /// Whether the term has a text in any language.
    static bool has(std::string_view term);
    /// Sets the text of a term, without notifying the listeners.
    static void setText(std::string_view term, std::string_view languageCode, std::string text);

    /// Returns all languages, in the order in which they were loaded.
    static const std::vector<Language>& languages();
    static const Language& language();
    /// Selects a language by name or code, ignoring case. Another region of the language is accepted: "English (Canada)" finds
    /// "English". Stores the choice under `settingsKey`, and notifies the listeners of a change. False if there is no such
    /// language.
    static bool setLanguage(std::string_view nameOrCode);
    static constexpr const char* settingsKey = "Language";

    /// Removes all texts and languages.
    static void clear();
    static void addListener(Action listener);

    /// Loads a file, or every .txt file of a folder. Later texts replace earlier ones; invalid lines are logged and skipped.
    static void load(const std::string& fileOrFolder);
    /// Loads texts from memory; `origin` names them in the log.
    static void loadText(std::string_view content, std::string_view origin);
};
