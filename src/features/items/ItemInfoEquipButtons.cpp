/*
 * Runs the controls for stones, locking, upgrading and the costume book in an item's details
 * window. They read the item from itemInfo, and itemInfo->baseNGUI tells which window the details
 * belong to, so that inventory actions take place only when that is InterInventory.
 * selectStoneSlot is the state shared by the socket code: -1 means no selection, and otherwise it
 * decides which socket a stone is removed from and whether the upgrade window receives the item or
 * one of its stones. Lock, removal and registration requests pass callbacks that bring the display
 * up to date.
 */
#include "features/items/ItemInfoEquip.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/ui/Caption.h"
#include "features/growth/InterPetBook.h"
#include "features/growth/InterRegistClothBook.h"
#include "features/items/InterInventory.h"
#include "features/items/InterItemUpgrade.h"
#include "features/shop/InterShopClothes.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/Presets.h"
#include "player/ServerClock.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterToolTip.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
using enum eITEMTYPE;

/// Returns the player's entry for a costume in the costume book; null if there is none.
const _CLOTH_BOOK* findClothBook(const _USER_DATA& user, int32_t itemID)
{
    // The list is used only up to its first entry with ID 0. With IDs 5, 7, 0, 7 the search covers
    // the first two entries. The result points into the user's own list, so don't keep it across
    // an assignment to ClothBook.
    const auto end = std::ranges::find(user.ClothBook, 0, &_CLOTH_BOOK::nID);
    const auto found =
        std::find_if(user.ClothBook.begin(), end, [&](const auto& entry) { return entry.nID == itemID; });
    return found == end ? nullptr : &*found;
}

void showRegistered(const _USER_DATA& user, int32_t itemID)
{
    constexpr uint32_t registered = 869;
    const _TABLE_ITEM* row = TableManager::instance()->mTableItem.Find(itemID);
    const _CLOTH_BOOK* entry = findClothBook(user, itemID);
    // The message needs the item's name from the table and the level from the book, so nothing
    // appears if either is absent.
    if (!row || !entry) return;
    const std::string name = StringMng::Format("{0}{1}[-]", GameData::gradeColor[row->dwGrade], row->ItemName());
    MessageBox::Set(StringMng::Format(TableHelper::GetString(registered), name, entry->nLevel));
}
} // namespace

// ---- Sockets

void ItemInfoEquip::ShowStones()
{
    const uint32_t count = itemInfo->tbl->dwSlot;
    if (count == 0) return;
    goStone->setActive(true);
    const auto& item = itemInfo->itemData;
    // The table can give more sockets than the window has slots, so the smaller number limits the
    // loop.
    for (size_t i = 0; i < std::min<size_t>(count, stoneSlots.size()); ++i) {
        UICommon::Show(stoneSlots[i], true);
        stoneSlots[i]->SetItemIcon(part(item, item->StoneData[i]));
    }
    UICommon::Show(buttonStoneAbility, !IsEmpty(item->StoneData));
    UICommon::Show(buttonStoneAdd, itemInfo->IsOwn() && itemInfo->baseNGUI.as<InterInventory>());
}

void ItemInfoEquip::OnClickStone(const Ref<IconSlot>& slot)
{
    // In the inventory, a click selects the socket for the buttons. Elsewhere there is nothing to
    // select for, so it only shows the tooltip.
    if (itemInfo->baseNGUI.as<InterInventory>())
        SetStoneAbility(slot->data, true);
    else
        slot->ShowToolTip();
}

void ItemInfoEquip::SetStoneAbility(int32_t index, bool isPressed)
{
    const auto bag = itemInfo ? itemInfo->baseNGUI.as<InterInventory>() : nullptr;
    if (!bag || !itemInfo->tbl) return;
    // The index must belong to an existing slot. The value -1 is valid for selectStoneSlot but not
    // here, where at() would throw.
    const Ref<IconSlot>& slot = stoneSlots.at(index);
    const bool hasStonePanel = bag->uiISocketStone && bag->uiISocketStone->object()->isActive();
    // A second press on the selected socket clears the selection, but not while the socket panel
    // is open. With socket 2 selected, pressing 2 gives -1, or leaves 2 if the panel is open.
    // Calls with isPressed false select the socket and show no tooltip.
    if (isPressed && !hasStonePanel && selectStoneSlot == index) {
        selectStoneSlot = -1;
    } else {
        selectStoneSlot = index;
        if (isPressed && slot->tblItem) slot->ShowToolTip();
    }
    for (const auto& each : stoneSlots) each->SetSelectSwitch(each->data == selectStoneSlot);
    // An empty socket has no table row, so it gives the same buttons as no selection.
    ShowStoneButtons(selectStoneSlot == -1 ? nullptr : slot->tblItem);

    if (isPressed && bag->uiItemInfoStone && bag->uiItemInfoStone->object()->isActive()) bag->uiInventory->UpdateData();
    // This comes after selectStoneSlot has changed, so that the panel's button can follow the new
    // selection.
    if (hasStonePanel) bag->uiISocketStone->UpdateButton();
}

void ItemInfoEquip::ShowStoneButtons(const _TABLE_ITEM* stone)
{
    const bool isRegistering = itemInfo->GetItemInfoType() == UIItemInfoNew::ItemInfoType::StoneRegister;
    // Adding is offered when no stone is selected, which includes an empty socket, and is hidden
    // while a stone is being registered. Removing needs a stone, and levelling up needs an
    // attribute stone.
    UICommon::Show(buttonStoneAdd, !stone && !isRegistering && itemInfo->tbl->dwSlot != 0);
    UICommon::Show(buttonStoneRemove, stone);
    UICommon::Show(buttonStoneLevelUp, stone && stone->dwItemType == ITEMTYPE_ATTRIBUTE_STONE);
    // Updates the layout without changing the scroll position.
    if (uiReposition)
        UICommon::ReflectionSuffix(uiReposition->object(), [](const Ref<GameObject>& part) {
            if (const auto table = part->get<Table>()) table->reposition();
        });
}

void ItemInfoEquip::OnButtonSocketStoneAdd()
{
    Analytics::LogEvent("item_info_stoneadd");
    if (const auto bag = itemInfo->baseNGUI.as<InterInventory>()) bag->SetSocketItem(itemInfo->itemData);
}

void ItemInfoEquip::OnButtonSocketStoneRemove()
{
    if (selectStoneSlot == -1) return;
    Analytics::LogEvent("item_info_stoneremove");
    // The callback looks up the inventory when it runs, not when the request is sent.
    UIISocketStone::Send_ReqStoneSlotOut(selectStoneSlot, itemInfo->itemData->nSerial,
                                         {this, [this](const auto&) {
                                              if (const auto bag = itemInfo->baseNGUI.as<InterInventory>())
                                                  bag->UpdateInvenData(false);
                                          }});
}

void ItemInfoEquip::OnStoneAbility()
{
    _ABILITY_INFO base, added;
    for (const _STONE_DATA& stone : itemInfo->itemData->StoneData) {
        // Both results are new for each stone, so values from one stone can't carry over to the
        // next. Empty sockets have item ID 0 and are skipped.
        _ABILITY_INFO ofStone, addedToStone;
        if (stone.nItemID == 0 || !TableHelper::GetItemAbility(stone, ofStone, addedToStone)) continue;
        base.Add(ofStone);
        added.Add(addedToStone);
    }
    InterToolTip::Show(Caption(object(), "StoneAbility").text(), 0, &base, &added);
}

// ---- Other buttons

void ItemInfoEquip::OnButtonUpgrade()
{
    constexpr int32_t levelUp = 0, stoneLevelUp = 5;
    // The item and the socket are copied before OnClose, so the steps after it don't depend on
    // what closing does to the window's state.
    const Held<_ITEM_DATA> item = itemInfo->itemData;
    const int32_t socket = selectStoneSlot;
    const bool isStone = socket != -1;
    Analytics::LogEvent(isStone ? "smithy_stonelevelup_iteminfo" : "smithy_iteminfo");
    itemInfo->OnClose();
    const auto smithy = NGUIManager::instance()->GetUI<InterItemUpgrade>(NGType::ItemUpgrade, true);
    // The stone page gets null and -1 when no socket is selected. It is set before OnOpen, which
    // then opens page 5 for a stone or page 0 for the item.
    smithy->uiItemUpgradeStonLevelUp->ChangeTargetItemDataStone(isStone ? item : nullptr, socket);
    smithy->OnOpen(item, isStone ? stoneLevelUp : levelUp);
}

void ItemInfoEquip::UpdateButtonLock()
{
    // Only the value 1 counts as locked, so exactly one of the two buttons is shown.
    const bool isLocked = itemInfo->itemData->nLock == 1;
    UICommon::Show(buttonLockOn, !isLocked);
    UICommon::Show(buttonLockOff, isLocked);
}

void ItemInfoEquip::OnItemLockOn() { LockChange(true); }
void ItemInfoEquip::OnItemLockOff() { LockChange(false); }

void ItemInfoEquip::LockChange(bool lock)
{
    // This is passed to the request and not run here, because the display should change after the
    // reply. Besides the details, it updates the lock marks in whichever window they belong to.
    const auto done = [this] {
        itemInfo->Refresh();
        if (const auto bag = itemInfo->baseNGUI.as<InterInventory>(); bag && bag->uiEquip) bag->uiEquip->UpdateLock();
        if (const auto pets = itemInfo->baseNGUI.as<InterPetBook>()) pets->uiPet->UpdateLock();
    };
    UIInventory::Send_ReqItemLockChange(itemInfo->itemData->nSerial, lock, {this, done});
}

// ---- Costume book

void ItemInfoEquip::UpdateButtonRegist()
{
    const _ITEM_DATA& item = *itemInfo->itemData;
    const auto canRegister = [&] {
        const auto& user = GameData::Inst()->_UserData;
        // The check for user data must stay ahead of the later lines, which dereference it.
        if (itemInfo->tbl->dwItemType != ITEMTYPE_COSTUME || !user || item.nLock == 1) return false;
        if (!GameData::CheckContentLimit(InterShopClothes::ContentLimit)) return false;
        const _TABLE_CLOTH_BOOK* row = TableManager::instance()->mTableClothBook.Find(item.nItemID);
        if (!row || row->dwVisible == 0 || IsWorn(*user, item.nSerial)) return false;
        // Stones are judged by the server's clock, not the device's. A nonzero passive value from
        // them rules the costume out.
        if (TableHelper::GetStoneInfo_PassiveUp(WithLastingStones(item, ServerClock::now())) != 0) return false;
        const _CLOTH_BOOK* entry = findClothBook(*user, item.nItemID);
        // The costume needs an existing book entry below its maximum level. With a maximum of 5,
        // level 4 can be registered, but level 5 or no entry can't.
        return entry && entry->nLevel < row->dwmax_level;
    };
    UICommon::Show(buttonRegist, canRegister());
}

void ItemInfoEquip::OnClickRegistBook()
{
    InterRegistClothBook::Set(itemInfo->itemData->nItemID, {this, &ItemInfoEquip::Send_ReqClothBookRegist});
}

void ItemInfoEquip::Send_ReqClothBookRegist(int32_t itemID)
{
    // The details may show a different item by the time the book window calls back, so a choice
    // for another item ID is dropped.
    if (itemID != itemInfo->itemData->nItemID) return;
    const auto registered = [](const auto& reply) {
        UpdateItemData(user(), reply->ItemData);
        // The book must be replaced before showRegistered, which reads the new level from it.
        user().ClothBook = reply->ClothBook;
        showRegistered(user(), reply->ItemData.nItemID);
    };
    packets().Send_ReqClothBookRegist(covered(registered), itemInfo->itemData->nSerial);
}
