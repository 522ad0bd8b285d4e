/*
 * Hosts the upgrade sub-pages and what they share: the inventory, treasure picture, ability panel
 * and result panel. UpdateData closes everything and opens one sub-page, and inventory taps are
 * passed on to that page. Sub-pages send their requests with a listener from OnChanged, whose
 * reply ends in Take. Take stores the new data and refreshes whatever is still open.
 */
#include "features/growth/UITreasureUpgrade.h"

#include "engine/LayoutBuilder.h"
#include "features/growth/InterTreasure.h"
#include "features/items/InterInventory.h"
#include "features/items/UIInventorySort.h"
#include "player/GameData.h"
#include "player/Treasures.h"
#include "player/UserItems.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UITreasureUpgrade)

std::array<Ref<UIInternalBase>, UITreasureUpgrade::MenuCount> UITreasureUpgrade::Pages() const
{
    // The order has to match the Menu enum, whose values index this array.
    return {uiTreasure2UpgradeLevelUp, uiTreasure3UpgradeEnchnat, uiTreasure4Stone, uiTreasure4StoneUpgradeLevelUp,
            uiTreasure5Awaken};
}

Ref<UITreasure> UITreasureUpgrade::Treasures() const { return baseNGUI.as<InterTreasure>()->uiTreasure; }
Held<_GIBO_DATA> UITreasureUpgrade::giboData() const { return Treasures()->giboData; }
const _TABLE_GIBO* UITreasureUpgrade::tbl() const { return Treasures()->tbl; }

void UITreasureUpgrade::created()
{
    constexpr std::array onlyStonesAndSupplies{false, false, false, true, true, false};
    constexpr int32_t supplies = 4;
    uiInventory->slotClickType = UIInventory::Select;
    uiInventory->onClickItem = {this, &UITreasureUpgrade::OnClick_InventoryItem};
    uiInventory->EnableTab(supplies, onlyStonesAndSupplies);
    Clear();
}

// Closes the sub-pages and shared panels. treasureMenu keeps its value; the null curTreasure is
// what tells Take that there is no page to refresh.
void UITreasureUpgrade::Clear()
{
    for (const auto& page : Pages()) page->OnClose();
    uiInventory->uiInventorySort->OnClose();
    for (const Ref<UIInternalBase>& part :
         {Ref<UIInternalBase>(uiInventory), Ref<UIInternalBase>(uiTreasureInfo), Ref<UIInternalBase>(uiISocketStone),
          Ref<UIInternalBase>(uiItemUpgradeSelector), Ref<UIInternalBase>(uiTreasureUpgradeResult)})
        part->OnClose();
    curTreasure = nullptr;
}

void UITreasureUpgrade::UpdateData(int32_t menu)
{
    Clear();
    if (!giboData()) return;
    // Set before ShowTreasure, which reads it to decide whether to add the awakening preview.
    treasureMenu = menu;
    uiInventory->UpdateCondition({});
    ShowTreasure();
    // A menu outside the array, such as None, makes at() throw.
    curTreasure = Pages().at(static_cast<size_t>(menu));
    // There is one picture for all sub-pages, so it moves to the one being opened.
    texture->object()->setParent(curTreasure->object(), false);
    UICommon::Show(texture, menu != StoneLevelUp); // the stone replaces the picture there
    UICommon::UpdateToggle(toggleMenu.at(static_cast<size_t>(menu)), true);
    if (menu != Awaken) uiInventory->UpdateData();
}

void UITreasureUpgrade::ShowTreasure()
{
    texture->setPicture(UITreasure::PictureOf(Treasures()->treasureType));
    uiTreasureInfo->UpdateData(*giboData());
    if (treasureMenu == Awaken) uiTreasureInfo->UpdateNextAwaken();
}

// ---- Inventory

void UITreasureUpgrade::Click(const Held<_ITEM_DATA>& itemData, bool removes)
{
    // Pages that take materials derive from this base. The socket page does not, so it falls
    // through to the stone panel and ignores removals. `|=` keeps an update that was already
    // requested in this frame.
    if (const auto page = curTreasure.as<UITreasureUpgradeBase>())
        bUpdateInventoryItemState |= page->ClickInventoryItem(itemData, removes, false);
    else if (treasureMenu == Sockets && !removes)
        uiISocketStone->SetData(itemData);
}

void UITreasureUpgrade::OnClick_InventoryItem(const Held<_ITEM_DATA>& itemData) { Click(itemData, false); }
void UITreasureUpgrade::RemoveItem(const Held<_ITEM_DATA>& itemData) { Click(itemData, true); }

void UITreasureUpgrade::afterUpdated()
{
    // The flag is cleared before the update, so several clicks in a frame cause one update, and a
    // request made during it waits for the next frame.
    if (std::exchange(bUpdateInventoryItemState, false)) UpdateInventoryItemState();
}

// ---- Replies

/// Updates the treasure and the items in the player's record, and then the open windows that show them.
void UITreasureUpgrade::Take(const _GIBO_DATA& changed, std::span<const _ITEM_DATA> items, bool showsResult,
                             const TreasureUpgrade& upgrade)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    // Rounds the ID down to its hundred, which stays the same when awakening changes the ID: 203
    // and 204 both give 200.
    const auto own = GetGiboData(user.GiboData, changed.nID / 100 * 100);
    if (!own) return;
    // Keeps the old state for the result panel, which gets both.
    const _GIBO_DATA before = std::exchange(*own, changed);
    UpdateItemData(user, items);
    if (const auto bag = NGUIManager::instance()->GetUI<InterInventory>(NGType::Inventory, false))
        bag->UpdateInvenData(false);

    // The window may have been closed since the request; the player's record is up to date by now
    // either way.
    const auto window = NGUIManager::instance()->GetUI<InterTreasure>(NGType::Treasure, false);
    if (!window) return;
    window->uiTreasure->UpdateTab(window->uiTreasure->treasureType);
    const auto& host = window->uiTreasureUpgrade;
    if (!host->curTreasure || !host->object()->isActive()) return;
    if (showsResult) host->uiTreasureUpgradeResult->OnOpen(changed, before, upgrade);
    host->ShowTreasure();
    host->uiInventory->UpdateData();
    // Rebuilds the sub-page from the stored data, which also drops its old selection.
    host->curTreasure->Opening();
}
