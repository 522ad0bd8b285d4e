#pragma once

#include "features/growth/UITreasureUpgradeBase.h"

struct _TABLE_GIBO_ENCHANT;

/// Page for enchanting a treasure by one step, which can fail.
class UITreasure3UpgradeEnchnat : public UITreasureUpgradeBase
{
public:
    UITreasure3UpgradeEnchnat();
    bool CheckCondition() override;
    void OnButton1() override;

    const _TABLE_GIBO_ENCHANT* tblEnchant = nullptr; // next step; null: none left

    LAYOUT_FIELDS()

protected:
    bool IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const override;
    /// Finds the next enchantment step, and selects an unlocked stack with enough material for it, if there is one.
    void ShowTarget() override;

private:
    /// Returns the success rate in units of 0.01 %. It can be negative, or above 100 %.
    int32_t GetRate() const;
};
LAYOUT_COMPILED_ONCE(UITreasure3UpgradeEnchnat)
