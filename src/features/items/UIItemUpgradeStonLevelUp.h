#pragma once

#include "features/items/UIItemUpgradeLevelUp.h"

/// Raises the level of a stone by the experience of others. The stone may sit in the socket of an item.
class UIItemUpgradeStonLevelUp : public UIItemUpgradeLevelUp
{
public:
    UIItemUpgradeStonLevelUp() { contentLimit = 0; }
    /// The next one is the stone in this socket of an item; with none and -1, it is what the player chooses.
    void ChangeTargetItemDataStone(const Held<_ITEM_DATA>& itemData, int32_t stoneIndex);
    /// Of the item with that socket, it takes the stone.
    void ChangeTargetItemData(const Held<_ITEM_DATA>& itemData) override;
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    void OnButton1() override;

    Held<_ITEM_DATA> parentData;
    int32_t parentStoneIndex = -1;

    LAYOUT_FIELDS()

protected:
    bool IsMaterial(const _TABLE_ITEM& row) const override;
    Held<_ITEM_DATA> FindTarget(int32_t serial) const override;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeStonLevelUp)
