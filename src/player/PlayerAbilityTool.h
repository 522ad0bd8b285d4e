#pragma once

#include "player/ItemSerialPower.h"
#include "player/PlayerAbilityInfo.h"

#include <array>

struct _USER_DATA;

/// What items do for the player.
///
///     if (const auto ability = PlayerAbilityTool::GetItemDataAbility(item)) sum.Add(ability->abilityInfo);
///
/// An item's abilities are computed once and kept for as long as it does not change. Main thread only.
class PlayerAbilityTool
{
public:
    /// The own character's.
    static PlayerAbilityInfo playerAbilityInfo;

    /// None for an empty record.
    static Held<ItemDataAbility> GetItemDataAbility(const _ITEM_DATA& itemData);
    /// Of an item in the bag; none when it is not there.
    static Held<ItemDataAbility> GetItemDataAbility(int32_t nSerial);
    /// Of an item as it is when it is new.
    static Held<ItemDataAbility> GetItemDataAbility(const _TABLE_ITEM& tblItem);
    /// The own character's abilities have changed, and with them what items would make of its battle power.
    static void ClearItemDataAbility();
    /// The battle power that the own character would have with an item; 0 when it cannot wear such items.
    static int32_t GetEquipPower(const _ITEM_DATA& itemData, eEQUIPTYPE dwEquipItemType);

    /// One ability of the own character by where it comes from: base, item, constellation, monster book, grade,
    /// passives, pets, title, achievements, arena, guild passives, owned characters, additional, percent, auras,
    /// effects, mentor group, cloth book.
    static std::array<float, 18> GetAbilityValues(eABILITY ability);
};

/// Of an item in somebody's bag; none when it is not there.
Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, int32_t serial);
/// Of what is worn in the present preset.
Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, eEQUIPSLOT slot);
Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, eCOSTUMESLOT slot);
