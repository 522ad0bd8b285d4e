#pragma once

#include "features/items/UIItemUpgradeBase.h"

struct _TABLE_EVOLUTION;

/// Makes the same item of the next grade. That begins anew, without levels and enchantments.
class UIItemUpgradeEvolution : public UIItemUpgradeBase
{
public:
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    void TellWhyClosed() const override;
    bool InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                       const _TABLE_ITEM& tblItem) const override;
    /// Chooses a grade stone.
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    LAYOUT_FIELDS()

protected:
    void Opening() override;

private:
    /// What the next grade of the target takes; none: there is no next one.
    const _TABLE_EVOLUTION* NextGrade() const;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeEvolution)
