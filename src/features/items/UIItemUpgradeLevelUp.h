/*
 * Declares the tab that turns other items into experience for a target, and serves as a base for
 * tabs that differ in what they consume, through the virtual IsMaterial.
 */
#pragma once

#include "features/items/UIItemUpgradeBase.h"

/// Tab for raising an item's level with the experience of other items.
class UIItemUpgradeLevelUp : public UIItemUpgradeBase
{
public:
    UIItemUpgradeLevelUp()
    {
        // Must agree with the size of the serial list that OnButton1 sends, which is also 100.
        maxSacrifice = 100;
        contentLimit = 2;
    }
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                       const _TABLE_ITEM& tblItem) const override;
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void Clear() override;
    void OnButton1() override;
    /// Opens the panel for selecting materials by grade.
    void OnButton2() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;
    int32_t MaxLevel() const override;

    // Enabled while there is a target; a click runs OnButton2.
    Opt<Button> uiButtonAutoSelect;

    LAYOUT_FIELDS(uiButtonAutoSelect)
    LAYOUT_HANDLERS(On(uiButtonAutoSelect, OnButton2))

protected:
    // Decides by item type alone; experience and material type are tested separately.
    virtual bool IsMaterial(const _TABLE_ITEM& row) const;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeLevelUp)
