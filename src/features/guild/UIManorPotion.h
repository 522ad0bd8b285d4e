/*
 * Declares the brewing panel and its recipe rows. A row knows its recipe id and hands it to the
 * panel through a callback when clicked. The panel keeps one selected recipe for each tab, while
 * the ingredients, the amount and its limit exist once and belong to the recipe shown last.
 * Choosing another recipe therefore has to recompute them.
 */
#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/BaseIconSlot.h"
#include "ui/UIInternalBase.h"

#include <array>

struct _TABLE_AGIT_POTION;

/// List item of a potion recipe.
class UIManorPotionItem : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Label> labelName, labelExplain;
    Ref<Button> btnSelf;
    // Set by SetData together with potionId, which it receives on a click.
    Callback<void(int32_t)> OnSelect;
    int32_t potionId = 0;

    void SetData(int32_t _potionId, int32_t _itemId, Callback<void(int32_t)> callback);

    LAYOUT_FIELDS(spriteIcon, labelName, labelExplain, btnSelf)
    LAYOUT_HANDLERS(On(btnSelf, OnClick))

private:
    void OnClick() { OnSelect(potionId); }
};

/// Panel for brewing potions in the manor. One tab uses the inventory for ingredients and potions, the other tab the guild
/// storage.
class UIManorPotion : public UIInternalBase
{
public:
    struct _ConsumeItem
    {
        int32_t itemID = 0, count = 0; // needed for one potion
    };

    std::array<Ref<Toggle>, 2> toggle;
    Ref<Table> table;
    // Slot 0 shows the potion, so ingredient i of consumeItem is in slot i + 1.
    std::array<Ref<BaseIconSlot>, 3> slotMake; // potion, ingredients
    Ref<Label> labelCount;
    Ref<Slider> slider;
    Ref<Button> btnMinus, btnPlus, btnMax, btnMake;
    Ref<Label> labelCost, labelKeeper; // labelKeeper: the brewer's grade is too low
    Template<UIManorPotionItem> baseItem;
    int32_t selectedToggle = 0;
    // Recipe id for each tab. INT32_MAX means none yet and lets SetList find the lowest id with
    // std::min.
    std::array<int32_t, 2> selectedPotion{INT32_MAX, INT32_MAX};
    std::array<_ConsumeItem, 2> consumeItem;
    // Both count slider steps, not potions. CurAmount converts them.
    int32_t nAmount = 0, maxCount = 0;
    static constexpr int32_t sliderStep = 1;

    void OnClose() override;
    // Rebuilds the list of the current tab, which also resets the recipe and the amount.
    void UpdatePotion() { SetGroup(selectedToggle); }
    void UpdateData() { UpdatePotion(); }
    int32_t CurAmount() const { return nAmount * sliderStep; }

    LAYOUT_FIELDS(toggle, table, slotMake, labelCount, slider, btnMinus, btnPlus, btnMax, btnMake, labelCost,
                  labelKeeper, baseItem)
    LAYOUT_HANDLERS(On(toggle, OnGroup1, OnGroup2), On(slider, OnChange), On(btnMinus, OnMinus), On(btnPlus, OnPlus),
                    On(btnMax, OnMax), On(btnMake, OnMake))

private:
    void OnGroup1() { OnGroup(0); }
    void OnGroup2() { OnGroup(1); }
    void OnGroup(int32_t group);
    void SetGroup(int32_t group);
    void SetList();
    void Choose(int32_t recipe);
    void SetPotion(int32_t recipe);
    void SetAmount(int32_t amount);
    void OnChange();
    void OnMinus() { SetAmount(nAmount - 1); }
    void OnPlus() { SetAmount(nAmount + 1); }
    void OnMax() { SetAmount(maxCount); }
    void OnMake();
    bool IsOfBag() const { return selectedToggle == 0; }
    // True once the storage was requested since the panel opened. A refused request or closing the
    // panel clears it.
    bool knowsStorage_ = false;
};
