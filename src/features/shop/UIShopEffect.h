#pragma once

#include "features/items/AbilityRows.h"
#include "features/shop/ShopEffectItem.h"
#include "features/shop/ShopPriceButton.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReuseContainer.h"

/// Panel of the effects window: owned effects, and effects for sale, with a preview.
class UIShopEffect : public UIInternalBase
{
public:
    enum TableType : int32_t { Owned = 1, Shop };
    TableType nTableType = Owned;
    int32_t nFilterType = 0; // tab, an eEFFECTSLOT

    /// Updates the lists of owned effects from the player's record.
    void UpdateData();
    void UpdateFilter(int32_t tab);
    /// Updates the effects on the model. A previewed effect replaces the equipped one in its slot.
    void ShowEffects() const;
    const std::vector<EffectGoods>& HaveGoods(int32_t tab) const { return listHaveGoods.at(static_cast<size_t>(tab)); }

    // ---- Widget handlers
    void OnTableType0() { OnTableType(Owned); }
    void OnTableType1() { OnTableType(Shop); }
    void OnFilter0() { OnFilter(0); }
    void OnFilter1() { OnFilter(1); }
    void OnFilter2() { OnFilter(2); }
    void OnFilter3() { OnFilter(3); }
    void OnFilterAbility0() { UpdateAbility(); }
    void OnFilterAbility1() { UpdateAbility(); }
    void OnClothItemPreview();
    void OnBuyEffectGoods();
    void OnExtensionEffectGoods();
    void OnClickEquipItem0() { ClickEquipItem(0); }
    void OnClickEquipItem1() { ClickEquipItem(1); }
    void OnClickEquipItem2() { ClickEquipItem(2); }
    void OnClickEquipItem3() { ClickEquipItem(3); }

    std::array<Ref<Toggle>, 2> toggleType;
    std::array<Ref<Toggle>, 4> toggleTab;
    std::array<Ref<Label>, 4> labelTabCount; // number of owned effects
    std::array<Ref<Button>, 4> buttonEquip;  // equipped effects
    std::array<Ref<Sprite>, 4> spriteEquip;
    Template<ShopEffectItem> baseItem;
    Ref<UIReuseContainer> uiReuseContainer;
    Ref<Label> labelNoHave;

    // ---- Selected effect
    Ref<GameObject> goInfo;
    Ref<Label> labelName, labelInfo1, labelInfo2;
    std::array<Ref<Toggle>, 2> toggleAbility; // abilities while the effect is active, and after it has expired
    Ref<Label> labelAbilityInfo;
    Ref<AbilityRows> abilityRows;
    Ref<Toggle> togglePreview;
    Ref<ShopPriceButton> buttonDataBuy, buttonDataExtension;

    LAYOUT_FIELDS(toggleType, toggleTab, labelTabCount, buttonEquip, spriteEquip, baseItem, uiReuseContainer,
                  labelNoHave, goInfo, labelName, labelInfo1, labelInfo2, toggleAbility, labelAbilityInfo, abilityRows,
                  togglePreview, buttonDataBuy, buttonDataExtension)
    LAYOUT_HANDLERS(On(toggleType, OnTableType0, OnTableType1),
                    On(toggleTab, OnFilter0, OnFilter1, OnFilter2, OnFilter3),
                    On(buttonEquip, OnClickEquipItem0, OnClickEquipItem1, OnClickEquipItem2, OnClickEquipItem3),
                    On(toggleAbility, OnFilterAbility0, OnFilterAbility1), On(togglePreview, OnClothItemPreview),
                    On(buttonDataBuy, OnBuyEffectGoods), On(buttonDataExtension, OnExtensionEffectGoods))

protected:
    void created() override;
    void Opening() override;
    void Closing() override;

private:
    void OnTableType(TableType type);
    void OnFilter(int32_t tab);
    void ClickEquipItem(int32_t slot);
    void OnResetData(int32_t index, const Ref<GameObject>& row);
    void OnClickRow();
    void Select(int32_t index);
    void ShowInfo();
    void ShowPrice();
    void UpdateAbility();
    void UpdateEquip();
    void Tick();

    const std::vector<EffectGoods>& List() const { return nTableType == Shop ? listTabGoods : HaveGoods(nFilterType); }
    const EffectGoods* Selected() const;

    std::vector<EffectGoods> listTabGoods;                 // for sale in the current tab
    std::array<std::vector<EffectGoods>, 4> listHaveGoods; // by tab
    int64_t effectCountOld = 0;                            // active effects at the last update
};
