#pragma once

#include "engine/Callback.h"

#include <string>
#include <string_view>
#include <vector>

/// The texts that the player reads, by term, in each language. Main thread only.
///
///     label->setText(Localization::text("DownloadErrorTitle"));
///
/// They come from text files like this one, each with the terms of one subject:
///
///     # The languages of this file, by code. The first one is the default.
///     language en = English
///     language zh-TW = Chinese (Traditional)
///
///     [ExitMsg]
///     en = Do you want to leave the game?\nYour progress is saved.
///     zh-TW = 確定要離開遊戲嗎？\n進度已儲存。
///
/// \n is a line break; nothing else in a text is special. An empty one is not translated yet.
class Localization
{
public:
    struct Language
    {
        std::string code; // "zh-TW"
        std::string name; // "Chinese (Traditional)"
    };

    /// The term's text in the current language; where that has none, in the first language that has one; of
    /// an unknown term, the term itself, so that the gap is seen.
    static std::string text(std::string_view term);
    /// Whether there is a text of this term in any language.
    static bool has(std::string_view term);
    /// Gives the term another text from now on. Who shows the old one is not told.
    static void setText(std::string_view term, std::string_view languageCode, std::string text);

    /// In the order in which the files name them.
    static const std::vector<Language>& languages();
    static const Language& language();
    /// By name or code, in any case. A language that is here only for another region is taken too: "English
    /// (Canada)" finds "English". Stores the choice in the settings under `settingsKey` and tells the
    /// listeners. False, and nothing changes, when there is no such language.
    static bool setLanguage(std::string_view nameOrCode);
    static constexpr const char* settingsKey = "Language";

    static void addListener(Action listener);

    /// Adds the texts of a file, or of every .txt file in a folder; later texts replace earlier ones. Lines
    /// that cannot be read are logged and left out.
    static void load(const std::string& fileOrFolder);
    /// The same from memory; `origin` names it in the log.
    static void loadText(std::string_view content, std::string_view origin);
};
