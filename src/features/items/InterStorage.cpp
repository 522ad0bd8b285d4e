/*
 * Lets the player move items between the inventory and the storage, shown as two grids side by
 * side. When a grid opens the panel of an item, the window fills in one button that sends a
 * request, after a quantity dialog if the stack has several units. A successful reply is copied
 * into the player's records before the grids are redrawn, because the grids draw from those
 * records. A storage notification takes the same path, but redraws in the next frame.
 */
#include "features/items/InterStorage.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/items/UIInventorySort.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/TableHelper.h"
#include "ui/InterToolTip.h"
#include "ui/InterWait.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterStorage.prefab", InterStorage)

constexpr uint32_t storageTitle = 816, storeText = 50001, takeOutText = 50002;

/// Shows the loading overlay. Returns a reply handler that, on success, updates inventory and storage and then runs
/// `actionSuccess`.
auto whenMoved(const Action& actionSuccess)
{
    // The overlay appears while the arguments of the send call are evaluated, so before the packet
    // goes out. Call this only when a request really follows.
    InterWait::Show(true, 5);
    return uncovering([actionSuccess](const auto& reply) {
        // Both lists are updated before `actionSuccess` runs, because that action redraws both
        // grids from them.
        CopyItemData(user().ItemData, reply->ItemData);
        CopyItemData(user().StorageData, reply->StorageData);
        actionSuccess();
    });
}
} // namespace

// ---- The window

void InterStorage::created()
{
    uiInventory->uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Inventory);
    uiInventory->uiItemInfo->onUpdateButton = {this, &InterStorage::ItemInfoButton_Inventory};
    uiStorageInventory->uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Storage);
    uiStorageInventory->uiItemInfo->onUpdateButton = {this, &InterStorage::ItemInfoButton_Storage};
    // Each panel is placed over the opposite grid, so the grid in which the player selected the
    // item stays visible.
    uiInventory->infoOver = uiStorageInventory;
    uiStorageInventory->infoOver = uiInventory;
    // Both grids show the same tab. This does not recurse: a tab that is already selected sends no event.
    uiInventory->onUpdateFilterType = {this, [this](int32_t type) { uiStorageInventory->FilterType(type, false); }};
    uiStorageInventory->onUpdateFilterType = {this, [this](int32_t type) { uiInventory->FilterType(type, false); }};
}

void InterStorage::started() { uiTitlebar->SetTitle(TableHelper::GetString(storageTitle)); }

void InterStorage::enabled()
{
    // Makes up for a delayed redraw that is still pending when the window is enabled again.
    NGUIBehaviour::enabled();
    UpdateIfDirty();
}

void InterStorage::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateInvenData(true);
}

void InterStorage::OnClose(bool bBack)
{
    for (const Ref<ItemGrid>& grid : {Ref<ItemGrid>(uiInventory), Ref<ItemGrid>(uiStorageInventory)}) {
        grid->uiItemInfo->OnClose();
        grid->uiInventorySort->OnClose();
    }
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterStorage::Repaint() { UpdateInvenData(true); }

void InterStorage::UpdateInvenData(bool immediate)
{
    // An immediate call clears the flag and drops the pending call. A delayed call drops the
    // previous one too, so several in quick succession restart the wait and end in a single
    // redraw.
    dirty = !immediate;
    const Action refresh{this, &InterStorage::UpdateIfDirty};
    CancelCall(refresh);
    if (!immediate) return CallAfter(1, refresh);
    uiInventory->UpdateData();
    // Runs after the redraw: the open panel is filled again, or closed if its item is no longer
    // valid.
    uiInventory->RefleshItemInfo();
    uiStorageInventory->UpdateData();
    uiStorageInventory->RefleshItemInfo();
    if (NGUIManager::instance()->IsLoadedActive(NGType::ToolTip))
        NGUIManager::instance()->GetUI(NGType::ToolTip, false)->OnClose(false);
}

// Both the timer and enabled() come here. The flag keeps the second of them from redrawing again.
void InterStorage::UpdateIfDirty()
{
    if (dirty) UpdateInvenData(true);
}

// ---- Buttons of an item

void InterStorage::SetButton(ItemGrid& grid, const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                             uint32_t text, bool isAllowed, Request request)
{
    grid.SetSelectIcon(itemData->nSerial);
    // Captures the panel so that the success action closes the one from which the request was
    // made. If the request fails, the panel stays open.
    const auto send = [this, uiItemInfo, request](int32_t serial, int32_t count) {
        request(serial, count, {this, [this, uiItemInfo] {
                                    uiItemInfo->OnClose();
                                    UpdateInvenData(true);
                                }});
    };
    const Action move{this, [this, itemData, send] {
                          // A single unit is sent at once. A stack of 20 opens the dialog, which
                          // offers 1 to 20 because no maximum is passed, and `send` then receives
                          // the chosen quantity.
                          if (itemData->nCount < 2) return send(itemData->nSerial, itemData->nCount);
                          NGUIManager::instance()
                              ->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true)
                              ->Open(InterSubQuestMsg02::Use, itemData, {this, send});
                      }};
    uiItemInfo->ActionButtonBottom(2, "");
    uiItemInfo->ActionButtonBottom(1, "");
    // A locked item, or one that may not be moved, gets an empty action instead of `move`.
    uiItemInfo->ActionButtonBottom(0, TableHelper::GetString(text),
                                   isAllowed && itemData->nLock != 1 ? move : Action());
    uiItemInfo->RepositionButtons();
}

void InterStorage::ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                            const _TABLE_ITEM*)
{
    const bool isWorn = IsWorn(user(), itemData->nSerial);
    SetButton(*uiInventory, uiItemInfo, itemData, storeText, !isWorn, &Send_ReqItemStorageSlotIn);
}

void InterStorage::ItemInfoButton_Storage(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                          const _TABLE_ITEM*)
{
    SetButton(*uiStorageInventory, uiItemInfo, itemData, takeOutText, true, &Send_ReqItemStorageSlotOut);
}

// ---- Requests

void InterStorage::Send_ReqItemStorageSlotIn(int32_t nSerial, int32_t nCount, Action actionSuccess)
{
    // Repeats the check made for the button, since the item can be put on while the quantity
    // dialog is open. Returning before whenMoved() also keeps the overlay from appearing without a
    // request.
    if (IsWorn(user(), nSerial)) return;
    packets().Send_ReqItemStorageSlotIn(whenMoved(actionSuccess), nSerial, nCount);
}

void InterStorage::Send_ReqItemStorageSlotOut(int32_t nSerial, int32_t nCount, Action actionSuccess)
{
    packets().Send_ReqItemStorageSlotOut(whenMoved(actionSuccess), nSerial, nCount);
}

// ---- Notifications

RECV(_PACKET_SEND_STORAGE_INFO)
{
    CopyItemData(GameData::Inst()->_UserData->StorageData, data->StorageData);
    CoroutineAgent::OnNextFrameRoutine([] {
        // The window is looked up when the routine runs, not when the packet arrives, so one that
        // was closed in between is left alone.
        if (const auto storage = shownWindow<InterStorage>(NGType::Storage)) storage->UpdateInvenData(true);
    });
    return 0;
}
