#pragma once

#include <string>
#include <string_view>

namespace server
{
class GameService;
class Player;

/// Whether it shows all that is in it, also among marks: two names that differ look different.
bool isReadable(const std::string& name);
/// What a player has written, as others get to read it: one line without marks. Empty when nothing of it shows.
std::string readable(std::string_view text);
/// The same with the lines that he has made.
std::string readableLines(std::string_view text);
/// Whether something is in it that no character or guild may be called.
bool isBannedName(GameService& service, const std::string& name);
/// Whether some character is called so, or seems to be. No new one may be. `renamed`: may change the capitals of its own name.
bool isNameTaken(const GameService& service, const std::string& name, const Player* renamed = nullptr);
/// Whom a player means who writes this: capitals make no difference. None when nobody is called so.
Player* findPlayer(const GameService& service, std::string_view name);
/// What he says and asks gets to the other one, who has not blocked him. All who speak or invite go by this.
bool reaches(const Player& player, const Player& other);
/// Refuses an invitation otherwise.
void demandReach(const Player& player, const Player& other);
/// They are friends, or in one guild: what limits strangers is not for them.
bool knowEachOther(const Player& one, const Player& other);
/// Players block each other by name: whoever has a new one stays blocked, and whoever is gone leaves no block behind for the
/// next one of that name.
void renameBlocked(const GameService& service, const std::string& before, const std::string& after = "");
} // namespace server
