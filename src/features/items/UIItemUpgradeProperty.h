#pragma once

#include "features/items/UIItemUpgradeBase.h"

/// Raises the property of an item by a chance that grows with each failure, by using up one that has the same, or
/// something that is made for it.
class UIItemUpgradeProperty : public UIItemUpgradeBase
{
public:
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA& itemData, const _TABLE_ITEM&) const override
    {
        return Condition_SacrificeItem(itemData);
    }
    /// Shows the materials.
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    /// What a property is called at a level from 1 on; at 0 an item has none yet.
    static std::string GetPropertyName(const _TABLE_ITEM& tblItem, int32_t level);

    LAYOUT_FIELDS()

private:
    struct Step
    {
        float rate = 0; // in percent
        int32_t gold = 0;
    };
    Step GetStep(const _TABLE_ITEM& material) const;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeProperty)
