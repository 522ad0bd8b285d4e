#pragma once

#include "features/growth/UITreasureUpgradeBase.h"

struct _TABLE_GIBO_ENCHANT;

/// Enchants a treasure by one more step, which can fail.
class UITreasure3UpgradeEnchnat : public UITreasureUpgradeBase
{
public:
    UITreasure3UpgradeEnchnat();
    bool CheckCondition() override;
    void OnButton1() override;

    const _TABLE_GIBO_ENCHANT* tblEnchant = nullptr; // the next step; none: there is none

    LAYOUT_FIELDS()

protected:
    bool IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const override;
    /// Chooses the first material of which there is enough.
    void ShowTarget() override;

private:
    /// In ten-thousandths; it can be more than all, or less than nothing.
    int32_t GetRate() const;
};
LAYOUT_COMPILED_ONCE(UITreasure3UpgradeEnchnat)
