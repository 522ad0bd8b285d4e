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

/// Things in slots, by tabs, in the player's order: the base of the bag, the storage and the like. What there is, and how
/// many places there are, they say themselves. It looks for changes itself, while it shows. Each window that shows one
/// says what a click does:
///
///     uiInventory->slotClickType = UIInventory::Select;
///     uiInventory->onClickItem = {this, &UIBatchSell::AddItem};
///     uiInventory->UpdateCondition(isBlocked, isSelected);
///
/// or what can be done with an item, by uiItemInfo->onUpdateButton.
class ItemGrid : public UIInternalBase
{
public:
    enum SlotClickType : int32_t {
        ItemInfo, // a click opens what there is to know of the item
        Select,   // clicks are for the window
    };
    SlotClickType slotClickType = ItemInfo;
    using ItemCallback = Callback<void(const Held<_ITEM_DATA>&)>;
    ItemCallback onClickItem, onPressItem, onPressItemRepeat; // Select
    Action onUpdateItemState;                                 // after each rebuild: what is blocked, selected, counted
    Callback<void(int32_t)> onUpdateFilterType;               // the player has chosen this tab
    Ref<ItemGrid> infoOver;     // what there is to know of an item covers a part of this one; none: of itself
    int32_t resetPosition = -1; // scrolls to the start with the next layout; 0: stays; else to the item of this serial

    /// Shows what there is now, at once.
    void UpdateData() { SetData(nFilterType); }
    /// With another tab; -1: all.
    virtual void SetData(int32_t nNewFilterType);
    /// Opens what is shown of an item again, from the present record.
    void RefleshItemInfo();
    void RefleshItem(int32_t nSerial);
    /// Marks this one only.
    void SetSelectIcon(int32_t nSerial);

    // ---- Slots of the present tab
    using SlotAction = std::function<void(const Ref<IconSlot>&)>;
    Ref<IconSlot> GetSlot(int32_t nSerial) const;
    void GetSlots(const SlotAction& action) const;
    void GetSlotsReverse(const SlotAction& action) const;
    int32_t GetMaxKey() const { return dicIconSlots.empty() ? 0 : dicIconSlots.rbegin()->first; } // the highest serial
    int32_t GetActiveSlotCount() const { return activeCount; }

    // ---- Tabs: 0 weapons, 1 armour, 2 accessories, 3 soul stones, 4 supplies, 5 others, -1 all
    int32_t GetFilterType() const { return nFilterType; }
    /// The tab to begin with, and those that can be chosen.
    void EnableTab(int32_t startTab, std::span<const bool> bEnabledTab);
    /// As soon as it shows. The action runs once the tab is there.
    void SetTab(int32_t tab, Action action = {}, bool notify = true);
    /// The first of these, unless one of them shows already.
    void SetTab(std::span<const int32_t> tabs, Action action = {});
    void SetTabNextFrame(int32_t tab);
    /// `bToggle`: the player has chosen it.
    void FilterType(int32_t type, bool bToggle);

    using Condition = std::function<bool(const Ref<IconSlot>&)>;
    using Count = std::function<int32_t(const Ref<IconSlot>&)>;
    /// Marks the slots after each rebuild, and at once with a tab. Locked items are always blocked. Without a condition
    /// nothing is marked any more.
    void UpdateCondition(Condition blockCondition, Condition selectCondition = {}, Count countCondition = {},
                         int32_t tab = -1);

    Opt<UIItemInfoNew> uiItemInfo;
    Opt<UIInventorySort> uiInventorySort;
    Opt<Toggle> toggleAll;
    std::array<Ref<Toggle>, 6> toggleTab;
    std::array<Opt<Label>, 6> labelTabCount;
    Template<IconSlot> baseIconSlot;
    Ref<Grid> uiTable;
    Opt<Label> labelNoHave;    // nothing is in this tab
    Opt<Label> labelSlotCount; // how many places are taken
    Opt<Button> goAddSlot;     // buys places
    Ref<GameObject> goButton;  // has all other buttons, so that windows can hide them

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
    /// Buttons are placed one by one, and hidden together.
    void Gather(const Ref<GameObject>& group, std::initializer_list<const char*> buttons) const;

    // ---- What each grid says
    using ItemAction = std::function<void(const Held<_ITEM_DATA>&)>;
    virtual void GetItems(const _USER_DATA& user, const ItemAction& action) const {}
    struct Places
    {
        int32_t count = 0; // that the player can use
        int32_t free = 0;  // of which he did not have to buy so many
    };
    virtual Places GetPlaces(const _USER_DATA& user) const { return {}; }
    virtual void BuySlots(Action actionDone) {}
    /// The own tab for what the bag has in one of its tabs; -1: none.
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
    Ref<GameObject> freePlaces; // behind the slots
    int32_t nFilterType = 0;
    std::array<int32_t, 6> tabCount{};
    int32_t slotCount = 0, activeCount = 0; // in all tabs; in the present one
    int32_t freeCount = 0;                  // places that nothing is in
    uint64_t frameLast = 0;                 // in which it was rebuilt
    bool isOutdated = false;                // it was asked to do that again within the same frame
    size_t drawn = 0;                       // the fingerprint of what shows
};
LAYOUT_COMPILED_ONCE(ItemGrid)
