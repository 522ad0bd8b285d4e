#pragma once

#include "features/items/UIItemUpgradeBase.h"

struct _TABLE_ENCHANT;

/// Tab for enchanting an item by one step, which can fail. Optional materials protect the item or raise the success rate.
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
    /// Selects materials for the target's next enchantment step.
    void ChangeDoneTargetItem() override;
    bool CheckCondition() override;
    void OnButton1() override;
    void PlayFx(const Upgrade& upgrade, Action done) override;

    const _TABLE_ENCHANT* tblEnchant = nullptr; // next step of the target; null: none left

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
        int32_t target = 0; // serial
        Material sacrifice, protection, lucky;
    };

    static int32_t GetAuraEnchanteRate();
    void ChooseSacrifice();
    /// Returns the success rate in units of 0.01 %. It can be negative, or above 100 %.
    int32_t GetRate() const;

    Enchantment lastEnchnat;
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeEnchnat)
