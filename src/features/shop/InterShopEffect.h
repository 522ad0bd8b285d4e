#pragma once

#include "features/shop/UIShopEffect.h"
#include "features/shop/UIShopEquip.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Effects window: temporary visual effects for characters.
class InterShopEffect : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 29;
    Ref<UITitlebar> uiTitlebar;
    Ref<UIShopEquip> uiShopEquip;
    Ref<UIShopEffect> uiShopEffect;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>&) override { UpdateData(); }
    void UpdateData();
    /// Updates the list of effects, and the effects on the character model.
    void UpdatEquipEffect();
    void UpdateAbilityInfo();

    // ---- Badges: expired effects, new goods
    /// Calls `callback` for each tab that needs a badge. `tabKey`: 10 for the owned effects, with subtabs from 11; 20 for the
    /// effects for sale, with subtabs from 21. `data`: 1 for a subtab, otherwise 0.
    static void CheckBadgeTab(const Callback<void(int32_t tabKey, uint32_t data)>& callback);
    /// Passes to `actionResult` whether a tab of the effects window needs a badge.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    static void HasSeen(UIShopEffect::TableType type, int32_t tab);

    LAYOUT_FIELDS(uiTitlebar, uiShopEquip, uiShopEffect)

protected:
    void created() override;
    void started() override;
};
