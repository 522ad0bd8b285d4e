#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "features/items/AbilityRows.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/TweenSlider.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <map>
#include <vector>

class ItemGrid;

/// Base class of the smithy's tabs (UIItemUpgradeBase.h) and of several upgrade pages for treasures. Manages the items selected
/// as materials. Subclasses can override:
///
/// - Condition_SacrificeItem: whether the panel accepts an item as material.
/// - CheckCondition: updates the display, and returns whether to enable `uiButton`.
/// - OnButton1: handles a click on `uiButton`.
///
/// Panels that raise a level by experience also need MaxLevel and GetTotalExp, and call ShowNewLevel in CheckCondition.
class MaterialPanel : public UIInternalBase
{
public:
    // ---- Selected materials
    int32_t maxSacrifice = 1; // maximum number of units
    /// Selected materials. In panels that accept more than one unit (`maxSacrifice`), a stack has an entry for each selected
    /// unit.
    std::vector<Held<_ITEM_DATA>> listSacrifices;
    std::map<int32_t, int32_t> dicSacrificeCount; // units of all lists, by serial

    bool IsChosen(const _ITEM_DATA& item) const { return dicSacrificeCount.contains(item.nSerial); }
    std::vector<Held<_ITEM_DATA>> Sacrifices_FindAll(int32_t nSerial) const;
    /// Returns the serials of the first `n` entries in listSacrifices, padded with zeros.
    template <size_t n> std::array<int32_t, n> Serials() const
    {
        std::array<int32_t, n> serials{};
        for (size_t i = 0; i < std::min(n, listSacrifices.size()); ++i) serials[i] = listSacrifices[i]->nSerial;
        return serials;
    }

    // ---- Selection
    /// Selects an inventory item as material if the panel accepts it, or deselects the item. In a smithy tab, the item can
    /// become the target instead.
    /// `argument`: deselects material instead of selecting it. If the item is the target of a smithy tab, it stays the target.
    /// `allQuantity`: can select or deselect several units at once.
    /// Returns whether the selection may have changed.
    virtual bool ClickInventoryItem(const Held<_ITEM_DATA>& itemData, bool argument, bool allQuantity);
    void SetSacrificeItem(const Held<_ITEM_DATA>& itemData, bool remove, bool allQuantity);
    virtual void Clear();

    // ---- Overridden by subclasses
    virtual bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const { return false; }
    virtual bool CheckCondition() { return false; }
    virtual void OnButton1() {}
    virtual void OnButton2() {}
    /// Returns the maximum level of the target. Panels that do not raise levels return 0.
    virtual int32_t MaxLevel() const { return 0; }
    /// Returns the target's experience, including the experience from the selected materials. Panels that do not raise levels
    /// may return 0.
    virtual int32_t GetTotalExp() const { return 0; }
    virtual int32_t Transcend() const { return 0; }

    // ---- Experience. `steps`: minimum experience of each level
    void SetTargetExp(const std::vector<uint64_t>& steps, int32_t exp);
    int32_t GetExpOfSacrifices() const;
    int32_t GetLevel(int32_t exp) const { return tweenExp ? tweenExp->GetStep(exp) : 0; }
    bool IsMaxLevel() const { return MaxLevel() != 0 && tweenExp && GetLevel(GetTotalExp()) >= MaxLevel(); }
    /// Whether `maxExp` experience reaches the maximum level.
    bool IsFullExp(int32_t maxExp, int32_t transcendLevel) const;

    // ---- Display
    /// Enables or disables the button in the next frame, depending on CheckCondition.
    void UpdateCondition();
    /// Shows the price, in red if the player has too little gold. Returns whether the player can pay.
    bool SetPrice(int64_t nPrice);
    /// Shows group `step` of goComments, and hides the others.
    void SetSlotStep(size_t step);
    void SetComment(size_t step, size_t child, const std::string& text);
    void SetCommentActive(size_t step, size_t child, bool active);
    /// Shows the abilities of `itemData`, and how those of `newItem` differ.
    void SetAbilityPreview(const _ITEM_DATA& itemData, const _ITEM_DATA& newItem);

    Opt<IconSlot> sacrificeItem; // item selected last
    Opt<Label> labelCount, labelLevel;
    Opt<TweenSlider> tweenExp;
    Opt<AbilityRows> abilities;
    /// Groups of text lines for the steps of the selection.
    std::array<Opt<GameObject>, 3> goComments;
    Opt<Label> labelPrice;
    Opt<Button> uiButton;

    void OnClearSacrificeItem();

    LAYOUT_FIELDS(sacrificeItem, labelCount, labelLevel, (tweenExp, "sliderExp"), abilities, goComments, labelPrice,
                  uiButton)
    LAYOUT_HANDLERS(On(uiButton, OnButton1))

protected:
    void created() override;
    /// Deselects a material, after a tap on its slot. If `maxSacrifice` is above 1, deselects only one unit.
    virtual void RemoveItem(const Held<_ITEM_DATA>& itemData) { ClickInventoryItem(itemData, true, false); }
    /// Returns the index of the group in goComments that is shown by default while materials are selected. When the last
    /// material is deselected, the group before it is shown.
    virtual size_t LastStep() const { return 1; }
    virtual void UpdateSacrificeCount();
    void UpdateSacrificesCount();

    // ---- For panels that raise a level
    /// Shows the new level, the price and a summary of the selected units. Returns whether the upgrade is possible.
    /// `exp`: experience without the selected units.
    bool ShowNewLevel(int32_t exp);
    /// Returns how many units of material are selected, for each grade from 0 to 7.
    std::array<int32_t, 8> GetSummarySacrificeItem() const;
    /// Selects the grid's items of a grade until the panel accepts no more, or deselects them. `upgraded`: also selects
    /// upgraded items.
    void AutoSelect(const ItemGrid& grid, int32_t grade, bool select, bool upgraded);
    void TellMaxLevel() const;

private:
    int32_t GetMaterialAllCount(const _ITEM_DATA& itemData) const;
    void ShowLevel(int32_t step, int32_t stepCount, float value, float fill);

    std::vector<int32_t> stepsExp{0, 1};
};
