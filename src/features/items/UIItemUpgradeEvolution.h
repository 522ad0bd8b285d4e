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
    /// Selects a grade stone.
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    LAYOUT_FIELDS()

protected:
    void Opening() override;

private:
    /// Returns the requirements of the target's next grade. Null: no higher grade.
    const _TABLE_EVOLUTION* NextGrade() const;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeEvolution)
