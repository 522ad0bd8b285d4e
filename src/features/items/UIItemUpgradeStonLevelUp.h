#pragma once

#include "features/items/UIItemUpgradeLevelUp.h"

/// Tab for raising a stone's level with the experience of other stones. The stone may be in an item's socket.
class UIItemUpgradeStonLevelUp : public UIItemUpgradeLevelUp
{
public:
    UIItemUpgradeStonLevelUp() { contentLimit = 0; }
    /// Remembers the stone in socket `stoneIndex` of `itemData` for ChangeTargetItemData(). Forgets the remembered stone if
    /// `itemData` is null or has no stone there.
    void ChangeTargetItemDataStone(const Held<_ITEM_DATA>& itemData, int32_t stoneIndex);
    /// Sets the proposed target to `itemData`, or to the stone in it that ChangeTargetItemDataStone() has remembered.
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
