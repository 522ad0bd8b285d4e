/*
 * Decides which names are allowed, cleans what players write, and tells who can reach whom. Names
 * are compared by their looks as well as their letters, so that nobody passes for another player
 * or for the staff. Blocks are stored as names in each player's record: reaches() reads them
 * there, and renameBlocked() has to follow each change of a name to keep them true.
 */
#include "server/Names.h"

#include "engine/text/Confusables.h"
#include "engine/text/Markup.h"
#include "engine/Utf8.h"
#include "server/GameService.h"
#include "server/Player.h"
#include "server/SharedState.h"
#include "tables/rows/TextRows.h"

#include <algorithm>

namespace server
{
/// Whether the character is in the private use area U+E000 to U+F8FF, which contains the class icons of the chat.
static bool isPicture(char32_t character) { return character >= 0xE000 && character <= 0xF8FF; }

bool isReadable(const std::string& name)
{
    const std::u32string characters = toCharacters(name);
    // A name must already equal its cleaned form, so "Ann  Lee" with two blanks is refused rather
    // than corrected. The test for empty names stands before front() and back(), which need a
    // character.
    return withSingleBlanks(withoutPiledMarks(name)) == name && !name.empty() && isVisible(characters.front()) &&
           isVisible(characters.back()) && std::ranges::all_of(characters, [](char32_t c) {
               return c == U' ' || (isVisible(c) && !isPicture(c) && c != U'[');
           });
}

static std::string readable(std::string_view text, bool hasLines)
{
    std::u32string characters = toCharacters(text);
    const auto isUnwanted = [&](char32_t c) { return (isControl(c) && !(hasLines && c == U'\n')) || isPicture(c); };
    std::ranges::replace_if(characters, isUnwanted, U' '); // before stripMarkup(): these can hide markup
    const std::string plain = withoutPiledMarks(stripMarkup(toUtf8(characters)));
    // Text that consists of blanks or invisible characters counts as empty.
    if (std::ranges::none_of(toCharacters(plain), isVisible)) return "";
    return hasLines ? plain : withSingleBlanks(plain); // many blanks could fake a new line
}

std::string readable(std::string_view text) { return readable(text, false); }
std::string readableLines(std::string_view text) { return readable(text, true); }

/// Whether the name seems to belong to the service's staff.
static bool isOffice(const std::string& name)
{
    constexpr std::array offices{"Host", "GM", "System", "Server", "公告", "客服"};
    // The letters are taken once, in the capture, and then compared with each office by looks, not
    // only by spelling.
    return std::ranges::any_of(
        offices, [letters = lettersOf(name)](const char* office) { return areConfusable(letters, office); });
}

bool isBannedName(GameService& service, const std::string& name)
{
    constexpr uint32_t inNames = 1;
    if (name.starts_with('-') || isOffice(name)) return true; // host commands would read a leading "-" as an option
    return std::ranges::any_of(service.tables.mTableBannedWord.Values(), [&](const _TABLE_BANNED_WORD* word) {
        // Finds the word anywhere and in any case: "bad" also bans "Sinbad". Empty words are
        // skipped because they would be found in every name. The type is a set of bits, so 3
        // applies to names and 2 does not.
        return (word->dwType & inNames) && !word->szWord.empty() &&
               lowerCase(name).find(lowerCase(word->szWord)) != name.npos;
    });
}

bool isNameTaken(const GameService& service, const std::string& name, const Player* renamed)
{
    const auto looksSo = [&, forms = confusableForms(name)](const Player* other) {
        // The renamed player is compared exactly, since his new name may look like his old one:
        // "ann" can become "Ann", but "ann" again counts as taken.
        return other == renamed ? other->record.szNickName == name : areConfusable(other->nameForms(), forms);
    };
    return std::ranges::any_of(service.everybody(), looksSo);
}

Player* findPlayer(GameService& service, std::string_view name)
{
    // The exact spelling wins. With both "Ann" and "ANN" there, each is found by its own spelling,
    // while "ann" fits two and gives null.
    if (Player* const exactly = service.player(name)) return exactly;
    std::vector<const Player*> found = service.everybody();
    std::erase_if(found, [name = lowerCase(name)](const Player* each) {
        return lowerCase(each->record.szNickName.view()) != name;
    });
    return found.size() == 1 ? service.player(found[0]->record.dwPlayerID)
                             : nullptr; // earlier versions allowed duplicate names
}

bool reaches(const Player& player, const Player& other)
{
    if (&player == &other) return true; // may have blocked another character of the own account
    const auto& blocked = other.record.ChatBlock;
    // A block holds for the whole account: if `other` has blocked "Ann", then "Bo" of the same
    // account does not reach him either.
    return std::ranges::none_of(std::as_const(player.service).players(player.account), [&](const Player* each) {
        return std::ranges::find(blocked, each->record.szNickName, &_CHAT_BLOCK::szNickName) != blocked.end();
    });
}

bool areAtPeace(const Player& one, const Player& other) { return reaches(one, other) && reaches(other, one); }

void demandReach(const Player& player, const Player& other)
{
    if (!reaches(player, other)) throw Refusal{ErrorCode::ERROR_PARTY_INVITEFLAG_FALSE};
}

bool knowEachOther(const Player& one, const Player& other)
{
    return one.service.sharedState->areFriends(one, other) || areInOneGuild(one, other);
}

void renameBlocked(GameService& service, const std::string& before, const std::string& after)
{
    for (const Player* const player : service.everybody()) {
        const auto isBlocked = [&list = player->record.ChatBlock](const std::string& name) {
            return std::ranges::find(list, name, &_CHAT_BLOCK::szNickName) != list.end();
        };
        if (!isBlocked(before)) continue;
        // Avoids a double entry: when "Ann" becomes "Bo" and the list holds both, the entry of
        // "Ann" is emptied and "Bo" stays. It is worked out before the loop changes the list.
        const std::string now = isBlocked(after) ? "" : after;
        // everybody() gives players that cannot be changed here, so the record is fetched again by
        // id.
        for (_CHAT_BLOCK& blocked : service.player(player->record.dwPlayerID)->record.ChatBlock)
            if (blocked.szNickName == before) blocked.szNickName = now;
    }
}
} // namespace server
