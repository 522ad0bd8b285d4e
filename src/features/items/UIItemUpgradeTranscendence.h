#pragma once

#include "features/items/UIItemUpgradeBase.h"

/// Tab for transcendence: raises the maximum level of a high-grade item by two, up to five times.
class UIItemUpgradeTranscendence : public UIItemUpgradeBase
{
public:
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA& itemData, const _TABLE_ITEM&) const override
    {
        return Condition_SacrificeItem(itemData);
    }
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    LAYOUT_FIELDS()
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeTranscendence)
