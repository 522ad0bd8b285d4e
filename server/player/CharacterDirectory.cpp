/*
 * Keeps the entries of characters by id, with one index by account and one by the hashed forms of
 * the name. add(), remove() and update() keep the indexes in step with the entries, so a name
 * should change through update(). Entries live in a std::map, so pointers and references to them
 * stay valid until that character is removed.
 */
#include "server/player/CharacterDirectory.h"

#include <algorithm>
#include <set>

namespace server
{
Character& CharacterDirectory::add(Character character)
{
    // The id is copied first, because `character` is moved from below.
    const uint32_t id = character.id;
    auto& ids = idsOfAccounts_[character.account];
    // Inserting at the upper bound keeps the ids sorted, which ofAccount() relies on.
    ids.insert(std::ranges::upper_bound(ids, id), id);
    Character& added = characters_[id] = std::move(character);
    index(added);
    return added;
}

void CharacterDirectory::remove(uint32_t id)
{
    const Character& character = characters_.at(id);
    std::erase(idsOfAccounts_[character.account], id);
    removeFromIndex(id, character.nameForms);
    // Comes last, since `character` refers to the entry erased here.
    characters_.erase(id);
}

Character* CharacterDirectory::find(uint32_t id)
{
    const auto found = characters_.find(id);
    return found == characters_.end() ? nullptr : &found->second;
}

void CharacterDirectory::update(Character& character)
{
    if (!character.player) return;
    // The old forms are needed to find the index entries to remove, and Character::update()
    // overwrites them.
    const auto before = character.nameForms;
    character.update();
    if (character.nameForms == before) return;
    removeFromIndex(character.id, before);
    index(character);
}

std::vector<Character*> CharacterDirectory::ofAccount(int32_t account)
{
    std::vector<Character*> found;
    if (const auto ids = idsOfAccounts_.find(account); ids != idsOfAccounts_.end())
        for (const uint32_t id : ids->second) found.push_back(find(id));
    return found;
}

std::vector<Character*> CharacterDirectory::named(std::string_view name)
{
    const auto forms = hashedForms(name);
    // The set sorts the ids and removes duplicates, as a character can be found by both forms.
    std::set<uint32_t> ids;
    for (const uint64_t form : forms) {
        const auto [begin, end] = idsByName_.equal_range(form);
        for (auto id = begin; id != end; ++id) ids.insert(id->second);
    }
    std::vector<Character*> found;
    for (const uint32_t id : ids) {
        Character& character = characters_.at(id);
        // The index does not tell which of the two forms a hash belongs to, so a first form could
        // match another name's second one. Only matches in the same position count.
        if (character.nameForms[0] == forms[0] || character.nameForms[1] == forms[1]) found.push_back(&character);
    }
    return found;
}

void CharacterDirectory::index(const Character& character)
{
    for (const uint64_t form : character.nameForms) idsByName_.emplace(form, character.id);
}

void CharacterDirectory::removeFromIndex(uint32_t id, const std::array<uint64_t, 2>& nameForms)
{
    for (const uint64_t form : nameForms) {
        const auto [begin, end] = idsByName_.equal_range(form);
        // Other characters can share the hash, so only the entry with this id is erased. If both
        // forms are equal, index() has added two entries, and each pass removes one.
        const auto own = std::find_if(begin, end, [&](const auto& each) { return each.second == id; });
        if (own != end) idsByName_.erase(own);
    }
}
} // namespace server
