/*
 * Lists the carried items of three buff types as icon slots, where a tap uses an item and a press
 * shows its details. FillKeys collects the item ids from the table once, while the counts are read
 * from the user's items each time. OnOpen builds the slots anew from both, and updated closes the
 * panel when HasItems finds none left.
 */
#include "hud/UIQuickSlotBuff.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/TapGuard.h"
#include "features/items/InterInventory.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessageWhy.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIQuickSlotBuff)

int32_t count(int32_t itemID) { return static_cast<int32_t>(GetItemData_ItemCount(user(), itemID)); }
int32_t itemIn(const IconSlot& slot) { return slot.tblItem ? static_cast<int32_t>(slot.tblItem->dwID) : 0; }
} // namespace

void UIQuickSlotBuff::created()
{
    uiTable->onReposition.add({this, [this] { scrollView->resetPosition(); }});
}

// Called by both HasItems and OnOpen, since either may come first. A filled list is kept, so the
// table is not queried at every update.
void UIQuickSlotBuff::FillKeys()
{
    if (!listKey.empty()) return;
    const auto tables = TableManager::instance();
    for (const _TABLE_ITEM* row : tables->Query("dwItemType = {0} or dwItemType = {1} or dwItemType = {2}",
                                                tables->mTableItem, +eITEMTYPE::ITEMTYPE_MUNPA_BUFF_PRIVATE,
                                                +eITEMTYPE::ITEMTYPE_MUNPA_BUFF_GROUP, +eITEMTYPE::ITEMTYPE_GROUP_BUFF))
        listKey.push_back(static_cast<int32_t>(row->dwID));
}

bool UIQuickSlotBuff::HasItems()
{
    FillKeys();
    return std::ranges::any_of(listKey, [](int32_t id) { return count(id) > 0; });
}

void UIQuickSlotBuff::OnOpen()
{
    FillKeys();
    UICommon::DestroyAllChild(uiTable->object());
    bool hasOne = false;
    for (const int32_t id : listKey) {
        const int32_t left = count(id);
        if (left <= 0) continue;
        const auto slot = baseIconSlot.copy(uiTable->object());
        slot->SetItemIcon(id, left);
        slot->ShowCoolTime();
        slot->onClickItem = {this, &UIQuickSlotBuff::OnClickItem};
        slot->onPressItem = {this, &UIQuickSlotBuff::OnPressItem};
        hasOne = true;
    }
    constexpr uint32_t nothing = 358;
    constexpr uint32_t asLine = 4;
    // Returns before the base OnOpen, so without items the player gets a message and the panel is
    // not opened.
    if (!hasOne)
        return NGUIManager::instance()
            ->GetUI<InterMessageWhy>(NGType::MessageWhy, true)
            ->SetMessage("", TableHelper::GetString(nothing), asLine);
    OnClose_ItemInfo(); // may still be open
    UIInternalBehaviour::OnOpen();
    uiTable->reposition();
}

void UIQuickSlotBuff::OnClose()
{
    if (object()->isActive()) TapGuard::goesByItself(object());
    UIInternalBehaviour::OnClose();
}

void UIQuickSlotBuff::updated()
{
    // The user data is tested first, because without it a count says nothing about the items and
    // must not close the panel.
    if (GameData::Inst()->_UserData && !HasItems()) OnClose();
}

void UIQuickSlotBuff::OnClickItem(const Ref<IconSlot>& slot)
{
    // While the details are visible a tap does nothing, so a tap that follows a press cannot use
    // the item.
    if (itemInfoUse->object()->isOn()) return;
    const int32_t id = itemIn(*slot);
    const auto item = GetItemData_ItemID(user(), id, 1);
    if (!item) return;
    const Action use(slot, [slot, item, id] {
        // The reply handler counts the items again instead of subtracting one, so the slot shows
        // what the inventory really holds.
        UIInventory::Send_ReqUseItem(item, 1, {slot, [slot, id](const auto&) { slot->UpdateCount(count(id)); }});
    });
    constexpr uint32_t oneMore = 154;
    InterInventory::CheckAuraOverlap(*slot->tblItem, [use](bool replaces) {
        replaces ? MessageBox::Ask(TableHelper::GetString(oneMore), use) : use();
    });
}

void UIQuickSlotBuff::OnPressItem(const Ref<IconSlot>& slot)
{
    const auto info = itemInfoUse->object();
    info->setWorldPosition(slot->object()->worldPosition());
    // Only the height follows the slot: the world position is set first, then the local x is
    // replaced by the fixed -500.
    info->setPosition({-500, info->position().y, info->position().z});
    itemInfoUse_IconSlot->SetItemIcon(itemIn(*slot), 0);
    itemInfoUse->SetTable(slot->tblItem);
    itemInfoUse->SetData();
}

void UIQuickSlotBuff::OnClose_ItemInfo() { UICommon::Show(itemInfoUse, false); }
