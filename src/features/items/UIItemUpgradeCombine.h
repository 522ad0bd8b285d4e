#pragma once

#include "features/items/UIItemUpgradeBase.h"

/// Tab for combining two high-level items into a new one.
class UIItemUpgradeCombine : public UIItemUpgradeBase
{
public:
    UIItemUpgradeCombine() { contentLimit = 7; }
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                       const _TABLE_ITEM& tblItem) const override;
    bool CheckCondition() override;
    /// Combines the items. If the material has upgrades other than its level, the player must confirm first.
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    LAYOUT_FIELDS()

private:
    void Combine();
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeCombine)
