#pragma once

#include "player/ItemSerialPower.h"
#include "player/PlayerAbilityInfo.h"

#include <array>

struct _USER_DATA;

/// Abilities of items, with a cache, and of the player's character. Main thread only.
///
///     if (const auto ability = PlayerAbilityTool::GetItemDataAbility(item)) sum.Add(ability->abilityInfo);
class PlayerAbilityTool
{
public:
    static PlayerAbilityInfo playerAbilityInfo;

    /// Returns the abilities of an item; null for an empty record.
    static Held<ItemDataAbility> GetItemDataAbility(const _ITEM_DATA& itemData);
    /// Returns the abilities of an item in the inventory; null if it is not there.
    static Held<ItemDataAbility> GetItemDataAbility(int32_t nSerial);
    /// Returns the abilities of a new item.
    static Held<ItemDataAbility> GetItemDataAbility(const _TABLE_ITEM& tblItem);
    /// Updates the cache after a change of the character's abilities.
    static void ClearItemDataAbility();
    /// Returns the battle power that the character would have with an item. 0 for couple rings and items without a slot on the
    /// character.
    static int32_t GetEquipPower(const _ITEM_DATA& itemData, eEQUIPTYPE dwEquipItemType);

    /// Returns the contributions to an ability of the character, by source. In this order: base, item, constellation, monster
    /// book, grade, passives, pets, title, achievements, arena, guild passives, owned characters, additional, percent, auras,
    /// effects, mentor group, cloth book.
    static std::array<float, 18> GetAbilityValues(eABILITY ability);
};

/// Returns the abilities of an item in the user's inventory; null if it is not there.
Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, int32_t serial);
/// Returns the abilities of the equipped item in a slot of the current preset; null for an empty slot.
Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, eEQUIPSLOT slot);
Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, eCOSTUMESLOT slot);
