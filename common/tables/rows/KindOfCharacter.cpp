#include "tables/rows/KindOfCharacter.h"

#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "tables/rows/QuestRows.h"

namespace
{
/// Returns the entry for a character. The entries are sorted by sex, then by faction, then by class.
template <class Character> int32_t itemOf(const Character& character, const Entries<int32_t, 24>& items)
{
    const int index = +character.eFaction * 6 + +character.eGender * 12 + +character.eClass - 19;
    return index < 0 ? 0 : items[index];
}
} // namespace

int32_t itemFor(const _CREATURE_PC& character, const Entries<int32_t, 24>& items) { return itemOf(character, items); }
int32_t itemFor(const _USER_DATA& player, const Entries<int32_t, 24>& items) { return itemOf(player, items); }

int32_t _TABLE_QuestReward::GetItemId(const _CREATURE_PC* character) const
{
    return character ? itemFor(*character, _QuestRewardItem) : 0;
}
