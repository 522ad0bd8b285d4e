#pragma once

#include "engine/Layout.h"
#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Toggle.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <functional>
#include <map>
#include <span>

class UIInventorySort;
class UIItemInfoNew;
class UIScrollView;
struct _USER_DATA;

/// Grid of item slots with tabs and a sort order; base class of the inventory and the storages. Subclasses provide the items
/// and the number of slots. The grid redraws itself when the items change.
/// By default, a click opens the item panel, and uiItemInfo->onUpdateButton sets the buttons of this panel. A window can also
/// handle the clicks and mark the slots itself:
///
///     uiInventory->slotClickType = UIInventory::Select;
///     uiInventory->onClickItem = {this, &UIBatchSell::AddItem};
///     uiInventory->UpdateCondition(isBlocked, isSelected);
class ItemGrid : public UIInternalBase
{
public:
    enum SlotClickType : int32_t {
        ItemInfo, // a click opens the item panel
        Select,   // clicks call the callbacks below
    };
    SlotClickType slotClickType = ItemInfo;
    using ItemCallback = Callback<void(const Held<_ITEM_DATA>&)>;
    ItemCallback onClickItem, onPressItem, onPressItemRepeat; // for Select
    Action onUpdateItemState;                                 // after each redraw, to mark slots as blocked or selected
    Callback<void(int32_t)> onUpdateFilterType;               // after the player has selected a tab
    Ref<ItemGrid> infoOver;     // grid that this grid's item panel covers; null: this grid
    int32_t resetPosition = -1; // next layout: -1 scrolls to the start, 0 stays, else to this serial

    /// Redraws the current tab, or, if it was already drawn in this frame, redraws it in the next one.
    void UpdateData() { SetData(nFilterType); }
    /// Shows a tab. -1: all items.
    virtual void SetData(int32_t nNewFilterType);
    /// Refreshes the open item panel, or closes it if the item is gone.
    void RefleshItemInfo();
    void RefleshItem(int32_t nSerial);
    /// Marks only the slot with this serial as selected.
    void SetSelectIcon(int32_t nSerial);

    // ---- Slots of the current tab
    using SlotAction = std::function<void(const Ref<IconSlot>&)>;
    Ref<IconSlot> GetSlot(int32_t nSerial) const;
    void GetSlots(const SlotAction& action) const;
    void GetSlotsReverse(const SlotAction& action) const;
    int32_t GetMaxKey() const { return dicIconSlots.empty() ? 0 : dicIconSlots.rbegin()->first; } // highest serial
    int32_t GetActiveSlotCount() const { return activeCount; }

    // ---- Tabs: 0 weapons, 1 armour, 2 accessories, 3 soul stones, 4 supplies, 5 others, -1 all
    int32_t GetFilterType() const { return nFilterType; }
    /// Sets the initial tab, and which tabs are enabled.
    void EnableTab(int32_t startTab, std::span<const bool> bEnabledTab);
    /// Selects a tab as soon as the grid is visible, then runs `action`.
    void SetTab(int32_t tab, Action action = {}, bool notify = true);
    /// Selects the first of `tabs`, unless one of them is already selected.
    void SetTab(std::span<const int32_t> tabs, Action action = {});
    void SetTabNextFrame(int32_t tab);
    /// Shows a tab. `bToggle`: whether the tab's toggle is already on; if not, switches it on.
    void FilterType(int32_t type, bool bToggle);

    using Condition = std::function<bool(const Ref<IconSlot>&)>;
    using Count = std::function<int32_t(const Ref<IconSlot>&)>;
    /// Sets the conditions for marking slots as blocked or selected after each redraw. Locked items are blocked, too. If `tab`
    /// is given, also selects this tab and marks its slots. An empty `blockCondition` removes all marks and conditions.
    void UpdateCondition(Condition blockCondition, Condition selectCondition = {}, Count countCondition = {},
                         int32_t tab = -1);

    Opt<UIItemInfoNew> uiItemInfo;
    Opt<UIInventorySort> uiInventorySort;
    Opt<Toggle> toggleAll;
    std::array<Ref<Toggle>, 6> toggleTab;
    std::array<Opt<Label>, 6> labelTabCount;
    Template<IconSlot> baseIconSlot;
    Ref<Grid> uiTable;
    Opt<Label> labelNoHave;    // shown if the tab is empty
    Opt<Label> labelSlotCount; // used and available slots
    Opt<Button> goAddSlot;     // buys slots
    Ref<GameObject> goButton;  // parent of all other buttons, so that windows can hide them

    void OnFilterTypeAll();
    void OnFilterType1() { OnFilterType(0); }
    void OnFilterType2() { OnFilterType(1); }
    void OnFilterType3() { OnFilterType(2); }
    void OnFilterType4() { OnFilterType(3); }
    void OnFilterType5() { OnFilterType(4); }
    void OnFilterType6() { OnFilterType(5); }
    void OnAddSlot();
    void OnSort();

    LAYOUT_FIELDS(uiItemInfo, uiInventorySort, toggleAll, toggleTab, labelTabCount, baseIconSlot, uiTable, labelNoHave,
                  labelSlotCount, goAddSlot)
    LAYOUT_HANDLERS(On(toggleAll, OnFilterTypeAll),
                    On(toggleTab, OnFilterType1, OnFilterType2, OnFilterType3, OnFilterType4, OnFilterType5,
                       OnFilterType6),
                    On(goAddSlot, OnAddSlot), OnSort)
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    void updated() override;
    /// Makes `group` the parent of the buttons with the given names, so that they can be hidden together.
    void Gather(const Ref<GameObject>& group, std::initializer_list<const char*> buttons) const;

    // ---- Overridden by each grid
    using ItemAction = std::function<void(const Held<_ITEM_DATA>&)>;
    virtual void GetItems(const _USER_DATA& user, const ItemAction& action) const {}
    struct Places
    {
        int32_t count = 0; // slots that the player can use
        int32_t free = 0;  // slots included without a purchase
    };
    virtual Places GetPlaces(const _USER_DATA& user) const { return {}; }
    virtual void BuySlots(Action actionDone) {}
    /// Returns the tab in which this grid shows the items of the inventory tab `bagTab`, or -1 if it does not show them.
    virtual int32_t TabOf(int32_t bagTab) const { return bagTab; }
    virtual void OnClickItem(const Ref<IconSlot>& iconSlot);

private:
    void OnFilterType(int32_t tab);
    void ChooseTab(int32_t tab, const Action& action, bool notify);
    void WhenActive(Action action);
    Ref<IconSlot> MakeSlot();
    void ShowItems(const _USER_DATA& user);
    size_t Fingerprint(const _USER_DATA& user) const;
    void UpdateSlotCount();
    void ShowFreePlaces() const;
    void PlaceItemInfo() const;
    void OnReposition();

    std::map<int32_t, Ref<IconSlot>> dicIconSlots; // by serial
    Ref<UIScrollView> scrollView;
    Ref<GameObject> freePlaces; // empty slots, behind the items
    int32_t nFilterType = 0;
    std::array<int32_t, 6> tabCount{};
    int32_t slotCount = 0, activeCount = 0; // items in all tabs, and in the current one
    int32_t freeCount = 0;                  // empty slots
    uint64_t frameLast = 0;                 // frame of the last redraw
    bool isOutdated = false;                // another redraw was requested in that frame
    size_t drawn = 0;                       // fingerprint of the displayed data
};
LAYOUT_COMPILED_ONCE(ItemGrid)
