#pragma once

#include "features/growth/UITreasureUpgradeBase.h"

/// Raises the level of a stone in a treasure by the experience of others.
class UITreasure4StoneUpgradeLevelUp : public UITreasureUpgradeBase
{
public:
    UITreasure4StoneUpgradeLevelUp();
    int32_t selectStoneSlot = -1; // its socket

    bool CheckCondition() override;
    void OnButton1() override;
    /// Opens the choice by grades.
    void OnButton2() override;
    void Clear() override;
    int32_t MaxLevel() const override { return 10; }
    int32_t GetTotalExp() const override;

    Opt<IconSlot> targetItem; // the stone
    Opt<Button> buttonAutoSelect;

    LAYOUT_FIELDS(targetItem, (buttonAutoSelect, "uiButtonAutoSelect"))
    LAYOUT_HANDLERS(On(buttonAutoSelect, OnButton2))

protected:
    bool IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const override;
    void ShowTarget() override;
};
LAYOUT_COMPILED_ONCE(UITreasure4StoneUpgradeLevelUp)
