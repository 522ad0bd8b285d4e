/*
 * Keeps one table of texts for each language and answers lookups by term from them. Text files
 * pass through load(), loadText() and readLine() to setText(), so a language must be declared
 * before its first text. The languages and their tables share an index, which `store.current`
 * holds for the selected language. setLanguage() changes that index and notifies the listeners,
 * while loading and clearing notify nobody.
 */
#include "engine/Localization.h"

#include "engine/ContentLimits.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/Utf8.h"

#include <strings.h>
#include <unordered_map>

namespace
{
struct Store
{
    std::vector<Localization::Language> languages;
    std::vector<std::unordered_map<std::string, std::string>> texts; // texts by term, for each language
    size_t current = 0;
    Listeners<> listeners;

    /// Returns the index of the first matching language; the number of languages if none matches.
    template <class Is> size_t find(Is is) const
    {
        return static_cast<size_t>(std::find_if(languages.begin(), languages.end(), is) - languages.begin());
    }
    size_t findCode(std::string_view code) const
    {
        return find([&](const auto& language) { return language.code == code; });
    }
};
constinit Store store;
const Settings::OfPlayer languageIsKept(Localization::settingsKey);

// Returns a view into `text`, so the argument must outlive the result. Including '\r' lets files
// with Windows line endings load like others.
std::string_view trimmed(std::string_view text)
{
    constexpr const char* blanks = " \t\r";
    const size_t start = text.find_first_not_of(blanks);
    return start == text.npos ? "" : text.substr(start, text.find_last_not_of(blanks) - start + 1);
}

bool sameName(const std::string& a, const std::string& b) { return strcasecmp(a.c_str(), b.c_str()) == 0; }

/// Removes the region: "zh-TW" becomes "zh", "English (Canada)" becomes "English".
std::string withoutRegion(std::string_view name)
{
    return std::string(trimmed(name.substr(0, name.find_first_of("-_("))));
}

// Each match is cut off together with the text before it, so inserted text is not searched again.
// `before` must not be empty: an empty string is found at 0 without shortening `text`, and the
// loop would not end.
std::string replaced(std::string_view text, std::string_view before, std::string_view after)
{
    std::string result;
    for (size_t at; (at = text.find(before)) != text.npos; text.remove_prefix(at + before.size()))
        result.append(text.substr(0, at)).append(after);
    return result.append(text);
}

/// Reads one line of a text file. `term`: the current term, which a line such as "[ExitMsg]" changes. False if the line is
/// invalid.
bool readLine(std::string_view line, std::string& term)
{
    // loadText() passes lines already trimmed, so a blank line is empty here and the first
    // character is significant.
    if (line.empty() || line.front() == '#') return true;
    if (line.front() == '[' && line.back() == ']') {
        term = line.substr(1, line.size() - 2);
        return true;
    }
    // The first '=' separates, so the text itself may contain more of them.
    const size_t equals = line.find('=');
    if (equals == line.npos) return false;
    std::string_view name = trimmed(line.substr(0, equals));
    const std::string_view text = trimmed(line.substr(equals + 1));

    if (constexpr std::string_view keyword = "language "; name.starts_with(keyword)) {
        name = trimmed(name.substr(keyword.size()));
        const size_t count = store.languages.size();
        // A repeated declaration is no error and keeps the first name, so several files can
        // declare the same language. A new language beyond the limit is skipped, and its texts are
        // then rejected as belonging to an unknown language.
        if (store.findCode(name) < count || count == ContentLimits::mostLanguages) return true;
        store.languages.push_back({std::string(name), std::string(text)});
        // Every language needs its table at the same index, even while it has no texts.
        store.texts.emplace_back();
        return true;
    }
    const size_t language = store.findCode(name);
    if (language == store.languages.size() || term.empty()) return false;
    // An empty text is not stored, so it leaves an earlier text in place and lookups can fall back
    // to another language.
    if (!text.empty()) Localization::setText(term, name, replaced(text, "\\n", "\n"));
    return true;
}
} // namespace

std::string Localization::text(std::string_view term)
{
    const std::string key(term);
    auto textIn = [&](size_t language) -> const std::string* {
        const auto& texts = store.texts[language];
        const auto found = texts.find(key);
        return found == texts.end() ? nullptr : &found->second;
    };
    // clear() leaves the index unchanged, so it can lie beyond the loaded languages.
    if (store.current < store.texts.size())
        if (const auto* text = textIn(store.current)) return *text;
    for (size_t i = 0; i < store.texts.size(); ++i)
        if (const auto* text = textIn(i)) return *text;
    return key;
}

bool Localization::has(std::string_view term)
{
    return std::any_of(store.texts.begin(), store.texts.end(),
                       [key = std::string(term)](const auto& texts) { return texts.contains(key); });
}

void Localization::setText(std::string_view term, std::string_view languageCode, std::string text)
{
    const size_t language = store.findCode(languageCode);
    if (language == store.languages.size())
        return Log::warning("No language '" + std::string(languageCode) + "' for a text of '" + std::string(term) +
                            "'.");
    const bool isChinese = languageCode.starts_with("zh"); // the font's "…" is at half height, right for Chinese only
    // In other languages "Wait…" is stored as "Wait...", whether it comes from a file or from a
    // direct call.
    store.texts[language][std::string(term)] = isChinese ? std::move(text) : replaced(text, "…", "...");
}

const std::vector<Localization::Language>& Localization::languages() { return store.languages; }

const Localization::Language& Localization::language()
{
    static const Language none;
    return store.current < store.languages.size() ? store.languages[store.current] : none;
}

// The exact pass over all languages comes first. If zh-CN is loaded before zh-TW, asking for
// "zh-TW" must not stop at zh-CN merely because both reduce to "zh". Only then are regions
// ignored, so "en-GB" finds "en-US" if that is the first English one. Without a match, neither the
// setting nor the selection changes.
bool Localization::setLanguage(std::string_view nameOrCode)
{
    const std::string wanted(nameOrCode), wantedBase = withoutRegion(nameOrCode);
    size_t found = store.find(
        [&](const Language& language) { return sameName(language.name, wanted) || sameName(language.code, wanted); });
    if (found == store.languages.size())
        found = store.find([&](const Language& language) {
            return sameName(withoutRegion(language.name), wantedBase) ||
                   sameName(withoutRegion(language.code), wantedBase);
        });
    if (found == store.languages.size()) return false;

    Settings::setText(settingsKey, store.languages[found].name);
    // The index changes before the listeners run, so they already read texts in the new language.
    // Selecting the current language again stores the setting but calls no listener.
    if (std::exchange(store.current, found) != found) store.listeners();
    return true;
}

void Localization::clear()
{
    store.languages.clear();
    store.texts.clear();
}

void Localization::addListener(Action listener) { store.listeners.add(std::move(listener)); }

void Localization::load(const std::string& fileOrFolder)
{
    std::vector<std::filesystem::path> files{fileOrFolder};
    try {
        if (std::filesystem::is_directory(fileOrFolder)) {
            files.clear();
            for (const auto& entry : std::filesystem::directory_iterator(fileOrFolder))
                if (entry.path().extension() == ".txt") files.push_back(entry.path());
            // Directory iteration has no defined order. Sorting makes it repeatable which file's
            // text replaces another's, and which language comes first in the fallback of text().
            std::sort(files.begin(), files.end());
        }
        for (const auto& file : files) loadText(readFile(file), file.string());
    } catch (const std::system_error& error) {
        // An error ends the whole loop: files after the failing one are not read, and texts loaded
        // before it stay.
        Log::error(std::string("Texts cannot be loaded: ") + error.what());
    }
}

void Localization::loadText(std::string_view content, std::string_view origin)
{
    content = withoutMark(content);
    // The term starts empty for each content, so a file cannot add texts to the last term of the
    // previous file.
    std::string term;
    for (size_t start = 0, number = 1; start < content.size(); ++number) {
        // Without a final line break the line ends at the end of the content. For "a\nb", `start`
        // is 0, then 2, then 4, which ends the loop.
        const size_t end = std::min(content.find('\n', start), content.size());
        const std::string_view line = trimmed(content.substr(start, end - start));
        if (!readLine(line, term))
            Log::error(std::string(origin) + ":" + std::to_string(number) +
                       " has a syntax error: " + std::string(line));
        start = end + 1;
    }
}
