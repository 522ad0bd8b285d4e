/*
 * Finds and masks banned words in names and chat. InitBannedWord() fills two lists from the game
 * tables, one for names and one for chat, and the other methods search them. Texts are compared in
 * lower case, character by character rather than by UTF-8 byte, and a word also matches inside a
 * longer one. Before the lists are filled, no word is found.
 */
#include "engine/text/Markup.h"
#include "engine/Utf8.h"
#include "player/GameData.h"
#include "tables/rows/TextRows.h"
#include "tables/TableManager.h"

namespace
{
constexpr int32_t culture = 2;
constexpr uint32_t inNames = 1, inChat = 2; // bits of dwType

// In lower case, longest first, so that longer words take precedence.
std::vector<std::u32string> bannedInNames, bannedInChat;

void ban(std::vector<std::u32string>& words, const std::u32string& word)
{
    if (std::find(words.begin(), words.end(), word) == words.end()) words.push_back(word);
}

// The result points into the given list, so it is valid only until that list changes. Since the
// lists are sorted by length, the longest matching word is returned.
const std::u32string* findBanned(const std::vector<std::u32string>& words, std::string_view text)
{
    const std::u32string lower = lowerCase(toCharacters(text));
    const auto found = std::ranges::find_if(words, [&](const auto& word) { return lower.find(word) != lower.npos; });
    return found == words.end() ? nullptr : &*found;
}
} // namespace

// The lists are not cleared first; ban() keeps a second call from adding the same words again.
void GameData::InitBannedWord()
{
    const auto tables = TableManager::instance();
    for (const _TABLE_BANNED_WORD* row : tables->Query("dwCulture = {0}", tables->mTableBannedWord, culture)) {
        const std::u32string word = lowerCase(toCharacters(row->szWord));
        if (word.empty()) continue; // would match every text
        // The bits are tested separately: a row with dwType 3 goes into both lists.
        if (row->dwType & inNames) ban(bannedInNames, word);
        if (row->dwType & inChat) ban(bannedInChat, word);
    }
    for (auto* words : {&bannedInNames, &bannedInChat})
        std::ranges::stable_sort(*words, std::greater(), &std::u32string::size);
}

bool GameData::IsBannedName(std::string_view text)
{
    return stripMarkup(text) != text || findBanned(bannedInNames, text);
}

std::string GameData::GetBannedWord(std::string_view text)
{
    const std::u32string* word = findBanned(bannedInChat, text);
    return word ? toUtf8(*word) : "";
}

std::string GameData::ChangeBannedText(std::string text)
{
    // Positions found in lower are applied to characters, so both must keep the same length and be
    // changed together.
    std::u32string characters = toCharacters(text), lower = lowerCase(characters);
    bool changed = false;
    for (const std::u32string& word : bannedInChat) {
        for (size_t at = 0; (at = lower.find(word, at)) != lower.npos; at += word.size(), changed = true) {
            // Masking the lower-case copy too keeps shorter words from matching inside a masked
            // one. With the words "abc" and "ab", "xABCx" becomes "x***x", and "ab" is no longer
            // found.
            lower.replace(at, word.size(), word.size(), U'*');
            characters.replace(at, word.size(), word.size(), U'*');
        }
    }
    return changed ? toUtf8(characters) : text;
}
