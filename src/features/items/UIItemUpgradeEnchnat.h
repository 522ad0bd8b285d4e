#pragma once

#include "features/items/UIItemUpgradeBase.h"

struct _TABLE_ENCHANT;

/// Enchants an item by one more step, which can fail. A talisman can protect it then, and a charm brings luck.
class UIItemUpgradeEnchnat : public UIItemUpgradeBase
{
public:
    UIItemUpgradeEnchnat()
    {
        maxAdd = 1;
        contentLimit = 6;
    }
    bool Condition_TargetItem(const _ITEM_DATA& itemData) const override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;
    bool Condition_AddIItem(const _ITEM_DATA& itemData) const override;
    bool Condition_AddIItem2(const _ITEM_DATA& itemData) const override;
    bool InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                       const _TABLE_ITEM& tblItem) const override;
    /// Chooses the materials of the last time again.
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    const _TABLE_ENCHANT* tblEnchant = nullptr; // the target's next step; none: there is none

    LAYOUT_FIELDS()

protected:
    void created() override;

private:
    struct Material
    {
        int32_t serial = 0, id = 0;
    };
    struct Enchantment
    {
        int32_t target = 0; // its serial
        Material sacrifice, protection, lucky;
    };

    static int32_t GetAuraEnchanteRate();
    void ChooseSacrifice();
    /// In ten-thousandths; it can be more than all, or less than nothing.
    int32_t GetRate() const;

    Enchantment lastEnchnat;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeEnchnat)
