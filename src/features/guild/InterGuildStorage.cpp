/*
 * Keeps a static copy of the guild's storage and shows it in a window. Replies with storage data
 * go through Take(), which updates the item records, and Storage() then tells whether the copy
 * belongs to the player's present guild. The window requests its data before it appears, and draws
 * itself from the callback.
 */
#include "features/guild/InterGuildStorage.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Manor.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Items.h"
#include "player/User.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterGuildStorage.prefab", InterGuildStorage)
}

void InterGuildStorage::started() { uiTitlebar->SetTitle(TableHelper::GetString(178)); }

void InterGuildStorage::OnOpen()
{
    LoadBadgeData();
    const auto isInGuild = [] { return NGUIManager::instance()->IsLoadedActive(NGType::Guild); };
    // Holds the state of the guild window at the time of the request, to compare it with the state
    // when the callback runs. If the guild window was not open at the start, this window opens in
    // any case.
    const auto show = [this, isInGuild, wasInGuild = isInGuild()] {
        if (wasInGuild && !isInGuild()) return; // window closed meanwhile
        NGUIBehaviour::OnOpen();
        UpdateData();
        if (!Storage()) UpdateDataPacket({}); // no reply so far
    };
    uiGuildStorage->UpdateDataPacket({this, show});
}

void InterGuildStorage::Rejoined()
{
    if (IsActive()) UpdateDataPacket({});
}

void InterGuildStorage::OnClose(bool bBack)
{
    // Going back with the reward page open closes just that page, and the window stays. Any other
    // close goes on to shut the panels and the window.
    if (const auto reward = uiGuildStorage->uiGuildStorageReward; bBack && reward->object()->isActive())
        return reward->OnClose();
    uiGuildStorage->uiGuildStorageInventory->uiItemInfo->OnClose();
    uiGuildStorage->uiGuildStorageReward->OnClose();
    NGUIBehaviour::OnClose(bBack);
    SaveBadgeData();
    EnableNGUIDestroy(60);
}

void InterGuildStorage::UpdateData()
{
    uiTitlebar->UpdateData(false);
    uiGuildStorage->UpdateData();
}

void InterGuildStorage::UpdateDataPacket(Action callback)
{
    uiGuildStorage->UpdateDataPacket({this, [this, callback] {
                                          // Redraws first, so that the callback runs on an
                                          // up-to-date window.
                                          UpdateData();
                                          callback();
                                      }});
}

// ---- Stored data

const _MUNPA_STORAGE* InterGuildStorage::Storage()
{
    const uint32_t own = user().MunpaData.dwMunpaID;
    // The test for 0 matters because an unfilled storage also has guild ID 0, and would otherwise
    // count as loaded for a player without a guild. After a change of guild the IDs differ, so the
    // old guild's items are not returned.
    return own != 0 && munpaStorage.dwMunpaID == own ? &munpaStorage : nullptr;
}

void InterGuildStorage::Take(const _MUNPA_STORAGE& storage)
{
    munpaStorage = storage;
    auto before = std::exchange(items, {});
    // Moves each known record from the old map to the new one by its serial. If the old map has
    // serials 5 and 7 and the storage has 7 and 9, then 7 keeps its record, 9 gets a new one, and
    // 5 stays in the old map to be emptied below.
    for (const _MUNPA_STORAGE_ITEM& stack : storage.ItemData) {
        if (stack.nItemID == 0) continue;
        const auto known = before.extract(stack.nSerial);
        const Held<_ITEM_DATA> item = known ? known.mapped() : std::make_shared<_ITEM_DATA>();
        Set(*item, stack.nItemID, stack.nCount);
        item->nSerial = stack.nSerial;
        items[stack.nSerial] = item;
    }
    for (const auto& [serial, item] : before) *item = {}; // widgets may still reference the removed items
}

void InterGuildStorage::SetMunpaStorage(Action callback)
{
    // With the storage loaded, the callback runs at once, within this call.
    if (Storage()) return callback();
    Send_ReqMunpaStorageInfo(std::move(callback));
}

void InterGuildStorage::Send_ReqMunpaStorageInfo(Action actionResponse)
{
    packets().Send_ReqMunpaStorageInfo(covered([actionResponse](const auto& reply) {
        if (reply->MunpaStorage.dwMunpaID != 0) Take(reply->MunpaStorage); // empty without a reply
        // Runs even if nothing was taken, so the action can't rely on Storage() being non-null.
        CoroutineAgent::OnNextFrameRoutine(actionResponse);
    }));
}

// ---- Item actions

void InterGuildStorage::ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                                 const _TABLE_ITEM* tblItem)
{
    // Clears the buttons first, since the panel may still show those of another item.
    for (const int32_t button : {0, 1, 2}) uiItemInfo->ActionButtonBottom(button, "");
    const auto open = [this, itemData](int32_t, int32_t count) {
        const auto& reward = uiGuildStorage->uiGuildStorageReward;
        reward->OnOpen();
        reward->SetData(itemData, count);
    };
    const auto ask = [this, itemData, open] {
        // A single item needs no question about the count. With a stack of 5, the player chooses
        // the count first, and the dialog then calls `open`.
        if (itemData->nCount < 2) return open(itemData->nSerial, 1);
        window<InterSubQuestMsg02>(NGType::SubQuestMsg02)->Open(InterSubQuestMsg02::Reward, itemData, {this, open});
    };
    if (tblItem && tblItem->dwagitreward == 1 && InterGuild::IsInMastersPlace())
        uiItemInfo->ActionButtonBottom(0, TableHelper::GetString(179), {this, ask});
    uiItemInfo->RepositionButtons();
}
