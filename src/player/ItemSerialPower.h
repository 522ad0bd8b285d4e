#pragma once

#include "player/Items.h"
#include "tables/rows/AbilityInfo.h"

/// What an item is worth, and what lists of items are sorted and filtered by.
struct ItemSerialPower
{
    ItemKey key{};
    int32_t serial = 0;
    int32_t power = 0; // the battle power that is the item's own
    int32_t level = 0, enchant = 0;
    eITEMTYPE dwItemType{};
    eEQUIPTYPE dwEquipItemType{};
    uint32_t dwCanStoreSell = 0;
    uint32_t setAbilityId = 0; // of its set; 0 for none
    uint32_t dwGrade = 0;
    int32_t tab = 0;                 // of the bag
    mutable int32_t _equipPower = 0; // 0: to be computed

    /// The battle power that the own character has when it wears the item. 0 for what cannot be worn, and for what the
    /// player does not have.
    int32_t equipPower() const;
    /// Computes it for an item that the player does not have yet: the one that this was made of.
    void UpdateEquipPower(const _ITEM_DATA& itemData);
    /// Becomes the other if that is the weaker one.
    void UpdateLowPower(const ItemSerialPower& other);

    /// Orders for std::sort: the best item first.
    static bool Compare(const ItemSerialPower& x, const ItemSerialPower& y);
    static bool CompareEquipPower(const ItemSerialPower& x, const ItemSerialPower& y);

    std::string ToString() const;
};

struct ItemDataAbility : ItemSerialPower
{
    _ABILITY_INFO abilityInfo;
};
