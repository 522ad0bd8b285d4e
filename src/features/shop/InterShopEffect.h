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
    /// Updates the list and the model after a change of the equipped effects.
    void UpdatEquipEffect();
    void UpdateAbilityInfo();

    // ---- Badges: expired effects, new goods
    /// Reports the tabs with badges. Keys: 10 for the owned effects, and 11 + n for their tab n; 20 for the goods, and 21 + n
    /// for their tab n.
    static void CheckBadgeTab(const Callback<void(int32_t tabKey, uint32_t data)>& callback);
    /// Reports whether there is something new.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    static void HasSeen(UIShopEffect::TableType type, int32_t tab);

    LAYOUT_FIELDS(uiTitlebar, uiShopEquip, uiShopEffect)

protected:
    void created() override;
    void started() override;
};
