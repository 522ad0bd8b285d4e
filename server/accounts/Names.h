#pragma once

#include <string>
#include <string_view>

namespace server
{
struct Character;
class GameService;
class Player;

/// Whether the name can be shown to players: without invisible characters or markup, for example.
bool isReadable(const std::string& name);
/// Prepares user text for other players: returns it in one line without markup. Empty if nothing in it is visible.
std::string readable(std::string_view text);
/// Prepares user text for other players: returns it with its line breaks but without markup.
std::string readableLines(std::string_view text);
/// Whether the name begins with "-", contains a word that is banned in names, or resembles one of the official names, such as
/// "GM".
bool isBannedName(GameService& service, const std::string& name);
/// Whether a character has this name or a confusable one. `renamed`: this character may change the case of its own name.
bool isNameTaken(const GameService& service, const std::string& name, const Player* renamed = nullptr);
/// Finds a character by a typed name. Prefers the exact name, and otherwise ignores case. Null if there is no clear match.
const Character* findPlayer(const GameService& service, std::string_view name);
/// Whether `other` has blocked no character of `player`'s account. Check this before each chat message or invitation.
bool reaches(const Player& player, const Player& other);
bool reaches(const Character& player, const Player& other);
bool reaches(const Player& player, const Character& other);
/// Whether neither player has blocked the other.
bool areAtPeace(const Player& one, const Player& other);
bool areAtPeace(const Player& one, const Character& other);
/// Throws Refusal if `other` has blocked `player`.
void demandReach(const Player& player, const Player& other);
/// Whether the players are friends or in one guild. Rate limits for strangers do not apply to them.
bool knowEachOther(const Player& one, const Player& other);
} // namespace server
