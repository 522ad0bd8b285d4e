#pragma once

#include "engine/ui/Toggle.h"
#include "features/items/MaterialPanel.h"
#include "packets/Covered.h"

class InterItemUpgrade;
struct _TABLE_ITEM;

/// Base class of the smithy's tabs. A tab defines which items it accepts, and sends its request. OnUpgraded() returns the
/// listener for an upgrade request. UIItemUpgradeTranscendence is a short example.
/// The functions Condition_… and InventoryEnable_SacrificeItem must not change the display: a redraw of the inventory can call
/// them for each item.
/// The common layout of the tabs is content/UI/Parts/ItemUpgradeTab.json. The window's layout contains the differences.
class UIItemUpgradeBase : public MaterialPanel
{
public:
    // ---- Overridden by tabs, besides the members of MaterialPanel. The constructor sets the numbers
    int32_t maxAdd = 0;       // units in each of the two slots for additional materials
    int32_t contentLimit = 0; // id of the content that unlocks the tab; 0: none

    virtual bool Condition_TargetItem(const _ITEM_DATA& itemData) const { return false; }
    virtual bool Condition_AddIItem(const _ITEM_DATA& itemData) const { return false; }
    virtual bool Condition_AddIItem2(const _ITEM_DATA& itemData) const { return false; }
    /// Whether the inventory offers an item as material. `targetTab`: the inventory tab of the target; -1 without a target.
    virtual bool InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                               const _TABLE_ITEM& tblItem) const
    {
        return true;
    }
    /// Prepares the tab for a new target, or for none. Can select materials.
    virtual void ChangeDoneTargetItem() {}
    /// Whether the tab can be opened with the current target.
    virtual bool IsOpenCheck() const;
    /// Explains why the tab does not accept the target, if there is a text for the reason.
    virtual void TellWhyClosed() const;

    /// Items of an upgrade request, copied before the request, and the resulting item.
    struct Upgrade
    {
        Held<_ITEM_DATA> target, sacrifice, add, created;
        int32_t sacrificeCount = 0; // units of `sacrifice`
        bool isWorn = false;        // whether the target is equipped
    };
    /// Shows the result of an upgrade, usually after an animation. `done` runs afterwards, or as soon as the animation is
    /// hidden.
    virtual void PlayFx(const Upgrade& upgrade, Action done);

    /// Converted reply to an upgrade request.
    struct Outcome
    {
        _ITEM_DATA created;              // upgraded item, for the result panel
        std::vector<_ITEM_DATA> changed; // all changed items of the inventory
        int32_t nextTarget = 0;          // serial of the next target in this tab; 0: none
        bool asksForOwn = false;         // reload the character's abilities if the target was equipped
    };

    // ---- Current selection
    const Held<_ITEM_DATA>& target() const { return targetItem->itemData; } // null: no target yet
    const Held<_ITEM_DATA>& sacrifice() const { return sacrificeItem->itemData; }
    const _TABLE_ITEM* targetRow() const { return target() ? targetItem->tblItem : nullptr; }
    Ref<InterItemUpgrade> interItemUpgrade() const;
    std::string tabName() const;
    /// Returns the count to show in the inventory for a selected item: its units minus the selected ones. If `maxSacrifice` is
    /// 1, subtracts the `needCount` of the item's slot in this tab instead.
    int32_t UnitsLeft(const _ITEM_DATA& itemData) const;
    /// Proposed target of this tab, usually the same item in all tabs. The tab opens only if it accepts the item.
    Held<_ITEM_DATA> targetItemData;
    std::vector<Held<_ITEM_DATA>> listAdds, listAdds2;

    Ref<Toggle> toggle; // tab button of the window
    Opt<IconSlot> targetItem;
    Opt<IconSlot> addItem, addItem2; // additional materials

    // ---- For the window
    void Clear() override;
    virtual void ChangeTargetItemData(const Held<_ITEM_DATA>& itemData) { targetItemData = itemData; }
    /// Opens the tab if IsOpenCheck() allows it. Otherwise, calls TellWhyClosed().
    void OnClick_CheckOpen();
    /// Dims the tab button if the tab cannot be opened. Returns whether it can.
    bool RefreshTabButton() const;
    bool ClickInventoryItem(const Held<_ITEM_DATA>& itemData, bool argument, bool allQuantity) override;
    /// Sets the target, and resets the rest of the tab. Clears the target instead if the tab does not accept `itemData`, or if
    /// `itemData` is already the target and `targetOverlap` is false.
    void SetTargetItem(Held<_ITEM_DATA> itemData, bool targetOverlap);
    void SetAddItem(const Held<_ITEM_DATA>& itemData) { SetAddItem(listAdds, *addItem, itemData); }
    void SetAddItem2(const Held<_ITEM_DATA>& itemData) { SetAddItem(listAdds2, *addItem2, itemData); }
    /// Resets the tab, then selects its target again.
    void Renew();
    /// Handles the closing of the smithy's result panel. Does nothing by default.
    virtual void OnResultDone() {}

    void OnClearTargetItem();
    void OnClearAddIItem();
    void OnClearAddIItem2();

    int32_t GetTotalExp() const override;
    int32_t Transcend() const override { return target() ? target()->nTranscend : 0; }

    LAYOUT_FIELDS(targetItem, addItem, addItem2)

protected:
    void created() override;
    void RemoveItem(const Held<_ITEM_DATA>& itemData) override;
    size_t LastStep() const override { return 2; }
    void UpdateSacrificeCount() override;

    using MaterialPanel::SetTargetExp;
    void SetTargetExp(const Held<_ITEM_DATA>& itemData);
    using MaterialPanel::SetAbilityPreview;
    void SetAbilityPreview(const _ITEM_DATA& itemData, int32_t newGrade, int32_t newLevel, int32_t newEnchant);

    /// Begins an upgrade: shows the loading overlay, and returns the listener for the request. `outcome` converts a successful
    /// reply into an Outcome.
    template <class F> auto OnUpgraded(F outcome)
    {
        const auto end = [tab = Ref(this), upgrade = BeginUpgrade()](const std::optional<Outcome>& made) {
            EndUpgrade(tab, upgrade, made);
        };
        return uncovering([=](const auto& reply) { end(outcome(*reply)); }, [=](int32_t) { end({}); });
    }
    /// Returns the item for Outcome::nextTarget.
    virtual Held<_ITEM_DATA> FindTarget(int32_t serial) const;

private:
    void ClickSlot(const IconSlot& slot) const;
    void SetAddItem(std::vector<Held<_ITEM_DATA>>& list, IconSlot& slot, const Held<_ITEM_DATA>& itemData);
    Upgrade BeginUpgrade();
    static void EndUpgrade(const Ref<UIItemUpgradeBase>& tab, Upgrade upgrade, std::optional<Outcome> outcome);
    void ShowUpgrade(const Upgrade& upgrade, const Outcome& outcome);
    void TakeNextTarget(const Outcome& outcome);
};
