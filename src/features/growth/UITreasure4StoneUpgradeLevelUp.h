#pragma once

#include "features/growth/UITreasureUpgradeBase.h"

/// Page for raising the level of a treasure's stone with the experience of other stones.
class UITreasure4StoneUpgradeLevelUp : public UITreasureUpgradeBase
{
public:
    UITreasure4StoneUpgradeLevelUp();
    int32_t selectStoneSlot = -1; // socket of the stone

    bool CheckCondition() override;
    void OnButton1() override;
    /// Opens the selection of materials by grade.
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
