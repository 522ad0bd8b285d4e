#pragma once

#include "features/items/UIItemUpgradeBase.h"

/// Tab for raising an item's property level. Consumes an item with the same property, or a special material.
class UIItemUpgradeProperty : public UIItemUpgradeBase
{
public:
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA& itemData, const _TABLE_ITEM&) const override
    {
        return Condition_SacrificeItem(itemData);
    }
    /// Shows an inventory tab for selecting materials, if there is a target.
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    /// Returns the name of an item's property at `level`. Empty if there is none, as for level 0.
    static std::string GetPropertyName(const _TABLE_ITEM& tblItem, int32_t level);

    LAYOUT_FIELDS()

private:
    struct Step
    {
        float rate = 0; // percent
        int32_t gold = 0;
    };
    Step GetStep(const _TABLE_ITEM& material) const;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeProperty)
