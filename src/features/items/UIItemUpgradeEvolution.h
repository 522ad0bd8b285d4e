#pragma once

#include "features/items/UIItemUpgradeBase.h"

struct _TABLE_EVOLUTION;

/// Tab for evolution: raises an item to the next grade, and resets its level and enchantment.
class UIItemUpgradeEvolution : public UIItemUpgradeBase
{
public:
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    void TellWhyClosed() const override;
    bool InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                       const _TABLE_ITEM& tblItem) const override;
    /// Selects a material for the target's evolution.
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    LAYOUT_FIELDS()

protected:
    void Opening() override;

private:
    /// Returns the requirements for evolving the target to the next grade. Null if there is no target, or if it has no further
    /// evolution.
    const _TABLE_EVOLUTION* NextGrade() const;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeEvolution)
