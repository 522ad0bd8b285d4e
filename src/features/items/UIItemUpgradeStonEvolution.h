#pragma once

#include "features/items/UIItemUpgradeBase.h"

/// Tab for raising a stone of sufficient level to the next grade, for gold only.
class UIItemUpgradeStonEvolution : public UIItemUpgradeBase
{
public:
    UIItemUpgradeStonEvolution() { maxSacrifice = 0; }
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA&, const _TABLE_ITEM&) const override { return false; }
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    LAYOUT_FIELDS()
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeStonEvolution)
