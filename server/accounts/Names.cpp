/*
 * Checks names and texts before other players see them, finds characters by name, and decides who
 * can reach whom. Texts are split into characters, cleaned, and put together again, while names
 * that cleaning would change are refused instead. Each reaches() looks for the sender's characters
 * in the receiver's block list, so that blocking one character blocks its whole account.
 * areAtPeace() asks this in both directions, and demandReach() turns a no into a Refusal.
 */
#include "server/accounts/Names.h"

#include "engine/text/Confusables.h"
#include "engine/text/Markup.h"
#include "engine/Utf8.h"
#include "server/GameService.h"
#include "server/player/Character.h"
#include "server/player/Player.h"
#include "server/SharedState.h"
#include "tables/rows/TextRows.h"

#include <algorithm>
#include <ranges>

namespace server
{
/// Whether the character is in the private use area U+E000 to U+F8FF, which contains the class icons of the chat.
static bool isPicture(char32_t character) { return character >= 0xE000 && character <= 0xF8FF; }

bool isReadable(const std::string& name)
{
    const std::u32string characters = toCharacters(name);
    // The check for an empty name has to come before front() and back(), which need a character.
    // Blanks are allowed only inside: "A B" can pass, " A" cannot.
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
    // Text that consists only of blanks after the cleaning counts as empty, so callers need to
    // test for just one case.
    if (std::ranges::none_of(toCharacters(plain), isVisible)) return "";
    return hasLines ? plain : withSingleBlanks(plain); // many blanks could fake a new line
}

std::string readable(std::string_view text) { return readable(text, false); }
std::string readableLines(std::string_view text) { return readable(text, true); }

/// Whether the name seems to belong to the service's staff.
static bool isOffice(const std::string& name)
{
    constexpr std::array offices{"Host", "GM", "System", "Server", "公告", "客服"};
    return std::ranges::any_of(
        offices, [letters = lettersOf(name)](const char* office) { return areConfusable(letters, office); });
}

bool isBannedName(GameService& service, const std::string& name)
{
    constexpr uint32_t inNames = 1;
    if (name.starts_with('-') || isOffice(name)) return true; // host commands would read a leading "-" as an option
    // The type is a set of bits: 3 includes names, 2 does not. An empty word is skipped because it
    // would be found in every name. Words match anywhere and in any case, so "abc" bans "xABCy".
    return std::ranges::any_of(service.tables.mTableBannedWord.Values(), [&](const _TABLE_BANNED_WORD* word) {
        return (word->dwType & inNames) && !word->szWord.empty() &&
               lowerCase(name).find(lowerCase(word->szWord)) != name.npos;
    });
}

bool isNameTaken(const GameService& service, const std::string& name, const Player* renamed)
{
    // A player who renames Mira to MIRA is not stopped by the own character, but the unchanged
    // name Mira still counts as taken. Similar names of others always do.
    return std::ranges::any_of(service.charactersLike(name), [&](const Character* other) {
        return !renamed || other->player != renamed || other->name == name;
    });
}

const Character* findPlayer(const GameService& service, std::string_view name)
{
    if (const Character* const exactly = service.character(name)) return exactly;
    std::vector<const Character*> found = service.charactersLike(name);
    // The candidates can include merely confusable names. Only those that differ in nothing but
    // case stay, as a message must not go to a lookalike.
    std::erase_if(found,
                  [name = lowerCase(name)](const Character* each) { return lowerCase(each->name.view()) != name; });
    // With both Mira and MIRA present, "mira" finds neither, while each exact spelling has already
    // been found above.
    return found.size() == 1 ? found[0] : nullptr; // earlier versions allowed duplicate names
}

/// Whether a block list contains a character of the account.
static bool hasBlocked(const auto& names, const GameService& service, int32_t account)
{
    if (std::ranges::all_of(names, [](const auto& name) { return name.empty(); })) return false; // usual, and faster
    return std::ranges::any_of(service.characters(account), [&](const Character* each) {
        return std::ranges::find(names, each->name) != std::ranges::end(names);
    });
}

static auto blockedBy(const Player& player)
{
    // This is a view into the player's record, not a copy: it must not outlive the player. Free
    // places in the list appear as empty names.
    return player.record.ChatBlock | std::views::transform(&_CHAT_BLOCK::szNickName);
}

// Players may have blocked another character of their own account, but still reach themselves.

bool reaches(const Player& player, const Player& other)
{
    return &player == &other || !hasBlocked(blockedBy(other), player.service, player.account);
}

bool reaches(const Character& player, const Player& other)
{
    // The sender is given as a character here, so the service comes from the receiver.
    return player.player == &other || !hasBlocked(blockedBy(other), other.service, player.account);
}

bool reaches(const Player& player, const Character& other)
{
    // The receiver is given as a character, whose own list is used instead of a player's record.
    return other.player == &player || !hasBlocked(other.blocked, player.service, player.account);
}

bool areAtPeace(const Player& one, const Player& other) { return reaches(one, other) && reaches(other, one); }
bool areAtPeace(const Player& one, const Character& other) { return reaches(one, other) && reaches(other, one); }

void demandReach(const Player& player, const Player& other)
{
    if (!reaches(player, other)) throw Refusal{ErrorCode::ERROR_PARTY_INVITEFLAG_FALSE};
}

bool knowEachOther(const Player& one, const Player& other)
{
    return one.service.sharedState->areFriends(one, other) || areInOneGuild(one, other);
}
} // namespace server
