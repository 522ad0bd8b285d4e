/*
 * Hosts the ten upgrade tabs, which share one target item, one inventory view and the result
 * overlays. Opening sorts the inventory, sets the target and asks a suitable tab to open;
 * ChangeTab() then makes a tab current in curItemUpgrade. Clicks in the inventory go to the
 * current tab, which accepts or refuses the item. Accepted clicks set a flag, and afterUpdated()
 * then marks the slots again. IsOffered() holds the rule for what can be clicked, both for these
 * marks and for the choice of the inventory tab.
 */
#include "features/items/InterItemUpgrade.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"
#include "features/items/UIInventorySort.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/records/User.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterItemUpgrade.prefab", InterItemUpgrade)

constexpr uint32_t upgradeTitle = 201;
// The tabs 0 to 2 are the ones shown together while no target is set.
constexpr int32_t stones = 3, supplies = 4; // inventory tabs

/// Names of the analytics events for opening the tabs. The events for choosing a target have the suffix "_setitem".
constexpr std::array events{"smithy_levelup",   "smithy_enchance",     "smithy_upgrade",      "smithy_Combine",
                            "smithy_substats",  "smithy_stonelevelup", "smithy_stoneupgrade", "smithy_limitbreak",
                            "smithy_attribute", "smithy_salvage"};
} // namespace

// The position in this list is the tab's number everywhere: it must match the enum Tab, the order
// of toggleTab and that of the event names. A change of order in one place needs the same change
// in the others.
std::array<Ref<UIItemUpgradeBase>, InterItemUpgrade::TabCount> InterItemUpgrade::Tabs() const
{
    return {uiItemUpgradeLevelUp,  uiItemUpgradeEnchnat,     uiItemUpgradeEvolution,     uiItemUpgradeCombine,
            uiItemUpgradeOption,   uiItemUpgradeStonLevelUp, uiItemUpgradeStonEvolution, uiItemUpgradeTranscendence,
            uiItemUpgradeProperty, uiItemUpgradeBreakDown};
}

std::array<Ref<UIInternalBase>, 7> InterItemUpgrade::Overlays() const
{
    return {fxItemLevelUp,       fxItemCombine,        fxItemEnchant,        fxItemStoneEvolution,
            uiItemUpgradeResult, uiItemUpgradeResult2, uiItemUpgradeSelector};
}

void InterItemUpgrade::created()
{
    NGUIBehaviour::created();
    const auto tabs = Tabs();
    for (size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->toggle = toggleTab[i];
        tabs[i]->object()->setActive(false);
        toggleTab[i]->onClick.add({this, [this, i] {
                                       // StartMenu() switches the toggle on, and only if the tab opens.
                                       toggleTab[i]->setWithoutNotice(false);
                                       // The click has already changed the toggles. This restores
                                       // the current tab's toggle, so the display stays right if
                                       // the clicked tab refuses to open, and also if the player
                                       // clicked the current tab itself.
                                       if (curItemUpgrade) curItemUpgrade->toggle->setWithoutNotice(true);
                                       StartMenu(static_cast<int32_t>(i));
                                   }});
    }
    for (const auto& overlay : Overlays()) overlay->object()->setActive(false);
    toggleFx->setWithoutNotice(showFx);
    // This result window always reports to the same tab, so it is connected once.
    // uiItemUpgradeResult is connected again with each ChangeTab().
    uiItemUpgradeResult2->onResultDone = {uiItemUpgradeBreakDown, &UIItemUpgradeBase::OnResultDone};
    uiInventory->slotClickType = UIInventory::Select;
    uiInventory->onClickItem = {this, &InterItemUpgrade::OnClick_InventoryItem};
    uiInventory->onPressItemRepeat = {this, &InterItemUpgrade::OnPressRepeat_InventoryItem};
    uiInventory->onUpdateItemState = {this, &InterItemUpgrade::UpdateInventoryItemState};
}

void InterItemUpgrade::started() { uiTitlebar->SetTitle(TableHelper::GetString(upgradeTitle)); }

// ---- Opening and closing

/// Opens the window. First lets the server sort the inventory, unless it has done so in the last five minutes.
void InterItemUpgrade::OnOpen(const Held<_ITEM_DATA>& itemData, int32_t tab)
{
    constexpr int32_t seconds = 300;
    UIInventory::Send_ReqInventorySort(seconds, {this, [this, itemData, tab] { Start(itemData, tab); }});
}

void InterItemUpgrade::Start(const Held<_ITEM_DATA>& itemData, int32_t tab)
{
    NGUIBehaviour::OnOpen();
    ChangeTargetItemData(itemData);
    int32_t chosen = None;
    // Takes the first open tab, then replaces it if the requested one is open too. With 0, 2 and 5
    // open, a request for 2 gives 2, and a request for 3 gives 0.
    RefreshTabButton([&](int32_t open) {
        if (chosen == None || open == tab) chosen = open;
    });
    // If no tab can open, the inventory is still shown, so that the player can pick a target.
    if (chosen == None)
        ShowBagTab();
    else
        StartMenu(chosen);
    // The selector is left out here, although created() and OnClose() hide it along with the other
    // overlays.
    for (const auto& overlay : Overlays())
        if (overlay != uiItemUpgradeSelector) NGUIManager::instance()->AddFocusObject(overlay->object());
}

void InterItemUpgrade::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // Passing null clears the target in each tab and logs no event.
    ChangeTargetItemData(nullptr);
    for (const auto& tab : Tabs()) tab->Clear();
    for (const auto& overlay : Overlays()) {
        overlay->object()->setActive(false);
        if (const auto windows = NGUIManager::Get()) windows->RemoveFocusObject(overlay->object());
    }
    uiInventory->uiInventorySort->OnClose();
    // The current tab is released last. Because curItemUpgrade is then null, the next ChangeTab()
    // treats even the same tab as new and calls its OnOpen().
    if (!curItemUpgrade) return;
    curItemUpgrade->toggle->setWithoutNotice(false);
    curItemUpgrade->OnClose();
    curItemUpgrade = nullptr;
}

/// Checks again whether the player can pay.
void InterItemUpgrade::UpdateRubyGold()
{
    if (curItemUpgrade) curItemUpgrade->UpdateCondition();
}

void InterItemUpgrade::Rejoined()
{
    if (curItemUpgrade) curItemUpgrade->Renew();
}

void InterItemUpgrade::OnShowFx() { showFx = toggleFx->value(); }

// ---- Tabs

InterItemUpgrade::Tab InterItemUpgrade::CurrentTab() const
{
    const auto tabs = Tabs();
    const auto found = std::ranges::find(tabs, curItemUpgrade);
    // The position in Tabs() is converted directly to the enum. Without a current tab, the result
    // is None.
    return curItemUpgrade && found != tabs.end() ? Tab(found - tabs.begin()) : None;
}

void InterItemUpgrade::StartMenu(int32_t type)
{
    // Numbers outside the range are ignored. The tab itself decides whether it opens, so
    // curItemUpgrade may be unchanged afterwards.
    if (type >= 0 && type < TabCount) Tabs()[static_cast<size_t>(type)]->OnClick_CheckOpen();
}

void InterItemUpgrade::ChangeTab(const Ref<UIItemUpgradeBase>& tab)
{
    // The member is replaced before CurrentTab() is called, so the event names the new tab. `tab`
    // must be one of Tabs(), since at() throws for an index outside the list.
    const auto before = std::exchange(curItemUpgrade, tab);
    if (before != tab) {
        Analytics::LogEvent(events.at(static_cast<size_t>(CurrentTab())));
        if (before) {
            before->OnClose();
            before->Clear();
        }
        tab->OnOpen();
    }
    RefreshTabButton();
    // Also runs if the tab was already current, which resets its choice. The shared target is then
    // entered as if clicked, and only after that can ShowBagTab() look for matching materials.
    tab->Clear();
    tab->ClickInventoryItem(tab->targetItemData, true, false);
    ShowBagTab();
    uiItemUpgradeResult->onResultDone = {tab, &UIItemUpgradeBase::OnResultDone};
}

void InterItemUpgrade::RefreshTabButton(const std::function<void(int32_t)>& action)
{
    const auto tabs = Tabs();
    // RefreshTabButton() stands first in the condition, so that each button is refreshed even if
    // there is no action.
    for (size_t i = 0; i < tabs.size(); ++i)
        if (tabs[i]->RefreshTabButton() && action) action(static_cast<int32_t>(i));
}

void InterItemUpgrade::ChangeTargetItemData(const Held<_ITEM_DATA>& itemData)
{
    if (itemData && curItemUpgrade)
        Analytics::LogEvent(events.at(static_cast<size_t>(CurrentTab())) + std::string("_setitem"));
    // Each tab gets the target, so it survives a change of tab. That is why other methods can read
    // it from uiItemUpgradeLevelUp while no tab is open.
    for (const auto& tab : Tabs()) tab->ChangeTargetItemData(itemData);
}

void InterItemUpgrade::UpdateUpgradeItem() { uiInventory->UpdateData(); }

// ---- Inventory

void InterItemUpgrade::ShowBagTab()
{
    const Tab tab = CurrentTab();
    const auto& target = uiItemUpgradeLevelUp->targetItemData;
    const Action redraw{uiInventory, [this] { uiInventory->UpdateData(); }};
    if (tab == StoneLevelUp || tab == StoneEvolution) return uiInventory->SetTab(stones, redraw);
    if (!target) return uiInventory->SetTab(std::array{0, 1, 2}, redraw);
    const int32_t own = TableHelper::GetInventoryTab(target->nItemID);
    // The supplies are a choice for two more tabs. For leveling up, they are used only if the
    // target's own inventory tab has no material: with a target from tab 1, tab 1 is shown if it
    // has material, else tab 4 if that has some, else tab 1 again.
    const bool canUseSupplies = tab == Property || (tab == LevelUp && !HasMaterials(own));
    uiInventory->SetTab(NeedsSupplies() || (canUseSupplies && HasMaterials(supplies)) ? supplies : own, redraw);
}

bool InterItemUpgrade::NeedsSupplies() const { return CurrentTab() == Enchant || CurrentTab() == Evolution; }

bool InterItemUpgrade::HasMaterials(int32_t bagTab) const
{
    const auto& target = curItemUpgrade ? curItemUpgrade->target() : nullptr;
    bool found = false;
    if (target)
        GetItemData(user(), [&](const Held<_ITEM_DATA>& item) {
            // The callback runs for the items one after another and cannot stop the search, so
            // `found` keeps an earlier hit and skips further checks. A bagTab of -1 accepts each
            // inventory tab.
            const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(item->nItemID);
            const bool isThere = bagTab == -1 || TableHelper::GetInventoryTab(row) == bagTab;
            found = found || (isThere && item->nSerial != target->nSerial && IsOffered(*item, row));
        });
    return found;
}

void InterItemUpgrade::Click(const Held<_ITEM_DATA>& itemData, bool argument)
{
    // If the tab refuses the item, nothing has changed, and the marks can stay.
    if (!curItemUpgrade || !curItemUpgrade->ClickInventoryItem(itemData, argument, false)) return;
    // Only sets a flag, so that several accepted clicks before the next afterUpdated() lead to one
    // pass over the slots.
    bUpdateInventoryItemState = true;
    // Once the target is set and the material is still open, the inventory moves on to the tab
    // with the supplies.
    if (NeedsSupplies() && curItemUpgrade->target() && !curItemUpgrade->sacrifice()) SetInventoryTab(supplies);
}

void InterItemUpgrade::OnClick_InventoryItem(const Held<_ITEM_DATA>& itemData) { Click(itemData, false); }
void InterItemUpgrade::RemoveItem(const Held<_ITEM_DATA>& itemData) { Click(itemData, true); }

void InterItemUpgrade::OnPressRepeat_InventoryItem(const Held<_ITEM_DATA>& itemData)
{
    // Holding an item adds further units, which makes sense only if the tab takes more than one
    // material and the stack has more than one unit.
    if (!curItemUpgrade || curItemUpgrade->maxSacrifice <= 1 || itemData->nCount <= 1) return;
    if (MessageBox::top()) return; // it explains why no more units can be added
    Click(itemData, false);
    for (const auto& finger : Touch::all()) finger->cancelClick(); // or the release would add a unit
}

void InterItemUpgrade::afterUpdated()
{
    // The flag is cleared before the marking, so a request made during it is kept for the next
    // pass.
    if (std::exchange(bUpdateInventoryItemState, false)) UpdateInventoryItemState();
}

void InterItemUpgrade::UpdateInventoryItemState()
{
    uiInventory->GetSlots([this](const Ref<IconSlot>& slot) { Mark(*slot); });
}

void InterItemUpgrade::Mark(IconSlot& slot) const
{
    constexpr Color ofTarget{1, 0, 0}, ofMaterial{0, 0, 1};
    const auto& tab = curItemUpgrade;
    // While no tab is open, the shared target is marked instead of a tab's own.
    const auto& target = tab ? tab->target() : uiItemUpgradeLevelUp->targetItemData;
    const bool isTarget = target && target->nSerial == slot.itemData->nSerial;
    const bool isChosen = tab && tab->IsChosen(*slot.itemData);
    // The color of the target wins if the item is both target and material.
    slot.SetSelect(isTarget || isChosen, isTarget ? ofTarget : ofMaterial);
    // The target is blocked even if IsOffered() would accept it, since it cannot be its own
    // material.
    slot.SetBlock(isTarget || !IsOffered(*slot.itemData, slot.tblItem), true);
    // A chosen stack shows the units that are left after the choice; other slots show the item's
    // normal count.
    slot.UpdateCount(isChosen ? tab->UnitsLeft(*slot.itemData) : IconSlot::countOfItem);
}

bool InterItemUpgrade::IsOffered(const _ITEM_DATA& item, const _TABLE_ITEM* row) const
{
    const auto& tab = curItemUpgrade;
    // Without a tab, a click can only choose the target, so items are offered until there is one.
    if (!tab) return !uiItemUpgradeLevelUp->targetItemData;
    // A tab that has a place for a target first asks for one, by its own condition. The rules for
    // materials below apply only once it is filled.
    if (tab->targetItem && !tab->target()) return tab->Condition_TargetItem(item);
    // Locked and worn items are never offered as material, and neither are items without a table
    // row, which the call below dereferences.
    if (!row || item.nLock == 1 || IsWorn(user(), item.nSerial)) return false;
    // The tab also gets the inventory tab of its target, or -1 if it has none, and makes the final
    // decision.
    const int32_t bagTab = tab->target() ? TableHelper::GetInventoryTab(tab->targetRow()) : -1;
    return tab->InventoryEnable_SacrificeItem(bagTab, item, *row);
}
