#pragma once

#include "server/player/Character.h"

#include <map>
#include <unordered_map>
#include <vector>

namespace server
{
/// Directory of all characters, loaded or not, with indexes by account and by name.
class CharacterDirectory
{
public:
    Character& add(Character character);
    void remove(uint32_t id);
    /// Returns the character, or null.
    Character* find(uint32_t id);
    /// Updates the entry and the index by name, if the character is loaded.
    void update(Character& character);
    /// Returns the characters of an account, sorted by id.
    std::vector<Character*> ofAccount(int32_t account);
    /// Returns the characters with a name that looks like `name`, sorted by id: see areConfusable().
    std::vector<Character*> named(std::string_view name);
    std::map<uint32_t, Character>& all() { return characters_; }

private:
    void index(const Character& character);
    void removeFromIndex(uint32_t id, const std::array<uint64_t, 2>& nameForms);

    std::map<uint32_t, Character> characters_;
    std::map<int32_t, std::vector<uint32_t>> idsOfAccounts_;
    std::unordered_multimap<uint64_t, uint32_t> idsByName_; // by Character::nameForms
};
} // namespace server
