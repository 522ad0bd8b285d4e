#pragma once

#include "features/items/UIItemUpgradeBase.h"
#include "ui/NameValue.h"

/// Tab for rerolling the random abilities of equipment, for gold.
class UIItemUpgradeOption : public UIItemUpgradeBase
{
public:
    UIItemUpgradeOption() { maxSacrifice = 0; }
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA&, const _TABLE_ITEM&) const override { return false; }
    bool CheckCondition() override;
    /// Rerolls the target's random abilities after the player has confirmed the price.
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    std::array<Ref<NameValue>, 7> optionName; // current random abilities

    LAYOUT_FIELDS(optionName)

private:
    void Send_ReqItemRandomChange();
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeOption)
