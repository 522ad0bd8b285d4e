#pragma once

#include "player/Items.h"
#include "tables/rows/AbilityInfo.h"

/// Battle power of an item, with other properties for comparing items, such as the grade.
struct ItemSerialPower
{
    ItemKey key{};
    int32_t serial = 0;
    int32_t power = 0; // battle power of the item itself
    int32_t level = 0, enchant = 0;
    eITEMTYPE dwItemType{};
    eEQUIPTYPE dwEquipItemType{};
    uint32_t dwCanStoreSell = 0;
    uint32_t setAbilityId = 0; // id of the set ability; 0: none
    uint32_t dwGrade = 0;
    int32_t tab = 0;                 // tab of the inventory
    mutable int32_t _equipPower = 0; // cached; 0: not calculated yet

    /// Returns the battle power that the character would have with this item, or 0 if this is not known. For an item that the
    /// player does not own, call UpdateEquipPower() first.
    int32_t equipPower() const;
    /// Calculates equipPower() for an item that the player does not own yet. `itemData`: the item that this object describes.
    void UpdateEquipPower(const _ITEM_DATA& itemData);
    /// Replaces this object by `other` if `other` has less power, or if this object has none.
    void UpdateLowPower(const ItemSerialPower& other);

    /// Compares the power of items, for std::sort: best item first.
    static bool Compare(const ItemSerialPower& x, const ItemSerialPower& y);
    /// Compares the battle power that the character would have with each item, for std::sort: best item first.
    static bool CompareEquipPower(const ItemSerialPower& x, const ItemSerialPower& y);

    std::string ToString() const;
};

struct ItemDataAbility : ItemSerialPower
{
    _ABILITY_INFO abilityInfo;
};
