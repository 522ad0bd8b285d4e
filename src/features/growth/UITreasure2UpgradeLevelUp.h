#pragma once

#include "features/growth/UITreasureUpgradeBase.h"

/// Page for raising a treasure's level with experience that stones have collected.
class UITreasure2UpgradeLevelUp : public UITreasureUpgradeBase
{
public:
    UITreasure2UpgradeLevelUp();
    bool CheckCondition() override;
    void OnButton1() override;
    int32_t MaxLevel() const override { return 30; }
    int32_t GetTotalExp() const override;

    LAYOUT_FIELDS()

protected:
    bool IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const override;
    void ShowTarget() override;

private:
    /// Shows the abilities at the current level, and the difference to `newLevel`.
    void SetAbilityPreview(const _GIBO_DATA& treasure, int32_t newLevel);
};
LAYOUT_COMPILED_ONCE(UITreasure2UpgradeLevelUp)
