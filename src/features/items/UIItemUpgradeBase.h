#pragma once

#include "engine/ui/Toggle.h"
#include "features/items/MaterialPanel.h"
#include "packets/Covered.h"

class InterItemUpgrade;
struct _TABLE_ITEM;

/// A tab of the smithy. It says which items it improves and with what, sends its request, and says what has come of it.
/// The rest, from the press on the button to the next target, is done here: waiting, the bag, the effect, the result.
///
///     class UIItemUpgradeTranscendence : public UIItemUpgradeBase
///     {
///     public:
///         bool Condition_TargetItem(const _ITEM_DATA& item) const override;
///         bool Condition_SacrificeItem(const _ITEM_DATA& item) const override;
///         bool CheckCondition() override;      // … return SetPrice(price) && sacrifice();
///         void OnButton1() override;
///         void PlayFx(const Upgrade& upgrade, Action done) override;
///     };
///
///     void UIItemUpgradeTranscendence::OnButton1()
///     {
///         if (!CheckCondition()) return;
///         const auto listener = OnUpgraded([](const auto& reply) {
///             return Outcome{.created = reply.ItemData, .changed = {reply.ItemData, reply.NeedItemData},
///                            .nextTarget = reply.ItemData.nTranscend < 5 ? reply.ItemData.nSerial : 0};
///         });
///         packets().Send_ReqItemTranscend(listener, target()->nSerial, sacrifice()->nSerial);
///     }
///
/// Conditions only answer, and show nothing: they are asked for each item in the bag. Items that are locked, or worn by
/// somebody, are never offered as material; a tab need not look at that. How the tabs look stands in
/// content/UI/Parts/ItemUpgradeTab.json, and what differs in a tab in that of the window.
class UIItemUpgradeBase : public MaterialPanel
{
public:
    // ---- What a tab says, besides what a MaterialPanel does. Numbers are set in its constructor
    int32_t maxAdd = 0;       // so many further materials in each of the two slots for these
    int32_t contentLimit = 0; // the content that has to be open for the player; 0: none

    virtual bool Condition_TargetItem(const _ITEM_DATA& itemData) const { return false; }
    virtual bool Condition_AddIItem(const _ITEM_DATA& itemData) const { return false; }
    virtual bool Condition_AddIItem2(const _ITEM_DATA& itemData) const { return false; }
    /// Whether the grid offers an item while there is a target. The bag tab is that of the target.
    virtual bool InventoryEnable_SacrificeItem(int32_t targetTab, const _ITEM_DATA& itemData,
                                               const _TABLE_ITEM& tblItem) const
    {
        return true;
    }
    /// It has another target, or none: the place to choose materials beforehand.
    virtual void ChangeDoneTargetItem() {}
    /// It can be opened with its present target.
    virtual bool IsOpenCheck() const;
    /// The player wants it nevertheless.
    virtual void TellWhyClosed() const;

    /// The items of a request as they were before it, and what has been made of them.
    struct Upgrade
    {
        Held<_ITEM_DATA> target, sacrifice, add, created;
        int32_t sacrificeCount = 0; // units of the sacrifice that shows
        bool isWorn = false;        // the target
    };
    /// Opens one of the window's effects, which runs the action at its end.
    virtual void PlayFx(const Upgrade& upgrade, Action done);

    /// What the reply to a request says.
    struct Outcome
    {
        _ITEM_DATA created;              // the better item, as the result shows it
        std::vector<_ITEM_DATA> changed; // all that has changed in the bag
        int32_t nextTarget = 0;          // the serial of what can be improved further here; 0: the player chooses
        bool asksForOwn = false;         // what was worn is another item now: the character's abilities are asked for
    };

    // ---- What is there
    const Held<_ITEM_DATA>& target() const { return targetItem->itemData; } // none: the player has yet to choose
    const Held<_ITEM_DATA>& sacrifice() const { return sacrificeItem->itemData; }
    const _TABLE_ITEM* targetRow() const { return target() ? targetItem->tblItem : nullptr; }
    Ref<InterItemUpgrade> interItemUpgrade() const;
    std::string tabName() const;
    /// Of a chosen item, without those that are used up.
    int32_t UnitsLeft(const _ITEM_DATA& itemData) const;
    /// The target of the whole window, which this tab may refuse.
    Held<_ITEM_DATA> targetItemData;
    std::vector<Held<_ITEM_DATA>> listAdds, listAdds2;

    Ref<Toggle> toggle; // the window's tab
    Opt<IconSlot> targetItem;
    Opt<IconSlot> addItem, addItem2; // further materials

    // ---- For the window
    void Clear() override;
    virtual void ChangeTargetItemData(const Held<_ITEM_DATA>& itemData) { targetItemData = itemData; }
    /// The player wants this tab.
    void OnClick_CheckOpen();
    /// Shows whether the tab can be opened.
    bool RefreshTabButton() const;
    bool ClickInventoryItem(const Held<_ITEM_DATA>& itemData, bool argument, bool allQuantity) override;
    /// `targetOverlap`: the present target stays when it is chosen again.
    void SetTargetItem(Held<_ITEM_DATA> itemData, bool targetOverlap);
    void SetAddItem(const Held<_ITEM_DATA>& itemData) { SetAddItem(listAdds, *addItem, itemData); }
    void SetAddItem2(const Held<_ITEM_DATA>& itemData) { SetAddItem(listAdds2, *addItem2, itemData); }
    /// With the same target as it is now, and without materials.
    void Renew();
    /// A result has been closed.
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

    /// The listener for the request that is sent next. `outcome` only hears of success.
    template <class F> auto OnUpgraded(F outcome)
    {
        const auto end = [tab = Ref(this), upgrade = BeginUpgrade()](const std::optional<Outcome>& made) {
            EndUpgrade(tab, upgrade, made);
        };
        return uncovering([=](const auto& reply) { end(outcome(*reply)); }, [=](int32_t) { end({}); });
    }
    /// The next target, by its serial.
    virtual Held<_ITEM_DATA> FindTarget(int32_t serial) const;

private:
    void ClickSlot(const IconSlot& slot) const;
    void SetAddItem(std::vector<Held<_ITEM_DATA>>& list, IconSlot& slot, const Held<_ITEM_DATA>& itemData);
    Upgrade BeginUpgrade();
    static void EndUpgrade(const Ref<UIItemUpgradeBase>& tab, Upgrade upgrade, std::optional<Outcome> outcome);
    void ShowUpgrade(const Upgrade& upgrade, const Outcome& outcome);
    void TakeNextTarget(const Outcome& outcome);
};
