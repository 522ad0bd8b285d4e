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

/// Improves something by using up items, which the player chooses unit by unit. It shows what they bring and what that
/// costs. The base of the smithy's tabs (UIItemUpgradeBase.h); treasures can have the same.
///
/// A class says what it takes, and whether its button can be pressed:
///
///     bool Condition_SacrificeItem(const _ITEM_DATA& item) const override;
///     bool CheckCondition() override;     // after each change; shows the price, the comments and the preview, too
///     void OnButton1() override;          // sends the request
///
/// Who raises a level by experience also overrides MaxLevel and GetTotalExp, and gets most of CheckCondition from
/// ShowNewLevel. All widgets may be missing.
class MaterialPanel : public UIInternalBase
{
public:
    // ---- What is chosen
    int32_t maxSacrifice = 1; // so many units
    /// One entry for each unit: a stack that was chosen three times stands here three times.
    std::vector<Held<_ITEM_DATA>> listSacrifices;
    std::map<int32_t, int32_t> dicSacrificeCount; // by serial, the units of all lists

    bool IsChosen(const _ITEM_DATA& item) const { return dicSacrificeCount.contains(item.nSerial); }
    std::vector<Held<_ITEM_DATA>> Sacrifices_FindAll(int32_t nSerial) const;
    /// For a request: the serial of each unit, and then zeros.
    template <size_t n> std::array<int32_t, n> Serials() const
    {
        std::array<int32_t, n> serials{};
        for (size_t i = 0; i < std::min(n, listSacrifices.size()); ++i) serials[i] = listSacrifices[i]->nSerial;
        return serials;
    }

    // ---- Choosing
    /// The player taps an item. `argument`: one unit less, not more. `allQuantity`: as many as make sense, or all.
    /// False when that changes nothing in the grid.
    virtual bool ClickInventoryItem(const Held<_ITEM_DATA>& itemData, bool argument, bool allQuantity);
    void SetSacrificeItem(const Held<_ITEM_DATA>& itemData, bool remove, bool allQuantity);
    virtual void Clear();

    // ---- What a class says
    virtual bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const { return false; }
    virtual bool CheckCondition() { return false; }
    virtual void OnButton1() {}
    virtual void OnButton2() {}
    /// The level that experience can raise it to now; 0: this is not about levels.
    virtual int32_t MaxLevel() const { return 0; }
    /// With that of the chosen units.
    virtual int32_t GetTotalExp() const { return 0; }
    virtual int32_t Transcend() const { return 0; }

    // ---- Experience. `steps`: where each level begins
    void SetTargetExp(const std::vector<uint64_t>& steps, int32_t exp);
    int32_t GetExpOfSacrifices() const;
    int32_t GetLevel(int32_t exp) const { return tweenExp ? tweenExp->GetStep(exp) : 0; }
    bool IsMaxLevel() const { return MaxLevel() != 0 && tweenExp && GetLevel(GetTotalExp()) >= MaxLevel(); }
    /// It would rise no further, whatever is added.
    bool IsFullExp(int32_t maxExp, int32_t transcendLevel) const;

    // ---- What shows
    /// Asks CheckCondition, and switches the button accordingly in the next frame.
    void UpdateCondition();
    /// In red when the player has not so much gold. Whether he has.
    bool SetPrice(int64_t nPrice);
    /// Shows this group of comments only.
    void SetSlotStep(size_t step);
    void SetComment(size_t step, size_t child, const std::string& text);
    void SetCommentActive(size_t step, size_t child, bool active);
    /// The abilities of an item, and how they would differ from those of another one.
    void SetAbilityPreview(const _ITEM_DATA& itemData, const _ITEM_DATA& newItem);

    Opt<IconSlot> sacrificeItem; // the item chosen last
    Opt<Label> labelCount, labelLevel;
    Opt<TweenSlider> tweenExp;
    Opt<AbilityRows> abilities;
    /// Lines of text, one group for each step that the player takes.
    std::array<Opt<GameObject>, 3> goComments;
    Opt<Label> labelPrice;
    Opt<Button> uiButton;

    void OnClearSacrificeItem();

    LAYOUT_FIELDS(sacrificeItem, labelCount, labelLevel, (tweenExp, "sliderExp"), abilities, goComments, labelPrice,
                  uiButton)
    LAYOUT_HANDLERS(On(uiButton, OnButton1))

protected:
    void created() override;
    /// A tap on the slot of the chosen item.
    virtual void RemoveItem(const Held<_ITEM_DATA>& itemData) { ClickInventoryItem(itemData, true, false); }
    /// In the last two steps something is chosen, or not yet.
    virtual size_t LastStep() const { return 1; }
    virtual void UpdateSacrificeCount();
    void UpdateSacrificesCount();

    // ---- For who raises a level
    /// Shows which level the chosen units lead to, how many there are of each grade, and what they cost. Whether the
    /// player can have that: `exp` is what there is without them.
    bool ShowNewLevel(int32_t exp);
    /// The units of each grade, from 0 to 6.
    std::array<int32_t, 7> GetSummarySacrificeItem() const;
    /// Chooses all of a grade that the grid offers, or releases it. `upgraded`: also what has been improved.
    void AutoSelect(const ItemGrid& grid, int32_t grade, bool select, bool upgraded);
    void TellMaxLevel() const;

private:
    int32_t GetMaterialAllCount(const _ITEM_DATA& itemData) const;
    void ShowLevel(int32_t step, int32_t stepCount, float value, float fill);

    std::vector<int32_t> stepsExp{0, 1};
};
