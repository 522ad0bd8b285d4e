#pragma once

#include "features/growth/UITreasureUpgradeBase.h"

/// Raises the level of a treasure by the experience that stones have gathered.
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
    /// What the level adds now, and what another one would.
    void SetAbilityPreview(const _GIBO_DATA& treasure, int32_t newLevel);
};
LAYOUT_COMPILED_ONCE(UITreasure2UpgradeLevelUp)
