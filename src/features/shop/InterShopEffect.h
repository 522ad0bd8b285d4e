#pragma once

#include "features/shop/UIShopEffect.h"
#include "features/shop/UIShopEquip.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Effects that shine on a character for a while.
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
    /// It wears others.
    void UpdatEquipEffect();
    void UpdateAbilityInfo();

    // ---- Badges: effects that have ended, and new ones
    /// Hears of 10 and 11 + tab for the player's own, and of 20 and 21 + tab for those for sale.
    static void CheckBadgeTab(const Callback<void(int32_t tabKey, uint32_t data)>& callback);
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    static void HasSeen(UIShopEffect::TableType type, int32_t tab);

    LAYOUT_FIELDS(uiTitlebar, uiShopEquip, uiShopEffect)

protected:
    void created() override;
    void started() override;
};
