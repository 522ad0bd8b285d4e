/*
 * Shows one socket stone and inserts, removes or replaces stones in a socket that is selected
 * elsewhere: in the item view of the inventory window or in the treasure window. SetData() fills
 * the panel and sets tbl, on which the button and socket checks depend. UpdateButton() then looks
 * at the selected socket to choose between inserting and replacing. For inventory items, take()
 * copies the server's reply into the player's items before the action of the caller runs. For
 * treasures, the requests are passed on to the treasure window's own stone view.
 */
#include "features/items/UIISocketStone.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterTreasure.h"
#include "features/items/InterInventory.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIISocketStone.json", UIISocketStone)

using enum eITEMTYPE;

/// Updates both items in the inventory. `action` receives the item with the sockets. If the character wears this item, reloads
/// the character first.
void take(const _ITEM_DATA& stone, const _ITEM_DATA& item, const Callback<void(const Held<_ITEM_DATA>&)>& action)
{
    // `action` is skipped if there is no user, if the update of `item` does not report back, or if
    // its serial is not found afterwards. It gets the stored item, looked up after the update, not
    // the record from the reply.
    const auto& user = GameData::Inst()->_UserData;
    if (!user) return;
    bool isChanged = false;
    UpdateItemData(*user, stone);
    UpdateItemData(*user, item, [&](auto&&...) { isChanged = true; });
    const auto changed = GetItemData(*user, item.nSerial);
    if (isChanged && changed)
        UIEquip::UpdateCreaturePC_EquipItem(changed, [action, changed](const auto&) { action(changed); });
}
} // namespace

bool UIISocketStone::CheckCostumeSlot(eITEMTYPE itemType, int32_t slot, uint32_t dwItemPeriod)
{
    if (slot == -1) return false;
    // For a costume, both comparisons must agree: slot 0 with period 0 is true == true and fits,
    // slot 2 with period 0 is false == true and does not, slot 2 with period 7 is false == false
    // and fits.
    return itemType != ITEMTYPE_COSTUME || (slot == 0) == (dwItemPeriod == 0);
}

// ---- Stone

void UIISocketStone::Clear()
{
    tbl = nullptr;
    nSerial = 0;
    labelName->setText("");
    iconSlot->Clear();
    abilities->Clear();
    for (const auto& button : {buttonStoneAdd, buttonStoneRemove, buttonStoneChange}) UICommon::Show(button, false);
}

void UIISocketStone::SetData(const Held<_ITEM_DATA>& stone)
{
    OnOpen();
    Clear();
    const _TABLE_ITEM* row = stone ? TableManager::instance()->mTableItem.Find(stone->nItemID) : nullptr;
    // tbl is set only past this check, so a non-null tbl means a socket stone. The other methods
    // rely on this.
    if (!row || (row->dwItemType != ITEMTYPE_ATTRIBUTE_STONE && row->dwItemType != ITEMTYPE_COSTUME_STONE)) return;
    tbl = row;
    nSerial = stone->nSerial;
    iconSlot->SetItemIcon(stone);
    labelName->setText(std::string(GameData::gradeColor[row->dwGrade]) + row->ItemName());
    abilities->SetData(*stone);
    // Comes last, because it reads tbl and marks differences on the ability rows filled above. It
    // may close the panel again at once.
    UpdateButton();
}

// ---- Socket

int32_t UIISocketStone::SelectedSocketOfItem() const
{
    const auto bag = baseNGUI.as<InterInventory>();
    return bag && bag->uiItemInfoStone ? bag->uiItemInfoStone->itemInfoEquip->selectStoneSlot : -1;
}

bool UIISocketStone::FitsSocketOfItem() const
{
    const auto bag = baseNGUI.as<InterInventory>();
    const _TABLE_ITEM* item = bag ? bag->uiItemInfoStone->tbl : nullptr;
    return tbl && item && CheckCostumeSlot(item->dwItemType, SelectedSocketOfItem(), tbl->dwItemPeriod);
}

Ref<IconSlot> UIISocketStone::SelectedSocket() const
{
    // The treasure window has its own selection and is asked first; the inventory counts only
    // without it.
    if (const auto treasures = baseNGUI.as<InterTreasure>())
        return treasures->uiTreasureUpgrade->uiTreasure4Stone->GetSelectStoneSlot();
    const int32_t socket = SelectedSocketOfItem();
    // -1 has to be caught before it is used as an index. Another value also proves that the
    // inventory window and its item view exist.
    return socket == -1 ? nullptr
                        : baseNGUI.as<InterInventory>()->uiItemInfoStone->itemInfoEquip->stoneSlots.at(socket);
}

void UIISocketStone::UpdateButton()
{
    for (const auto& button : {buttonStoneAdd, buttonStoneChange}) UICommon::Show(button, false);
    // Without a stone or a selected socket, both buttons stay hidden.
    const Ref<IconSlot> socket = tbl ? SelectedSocket() : nullptr;
    if (!socket) return;
    // The duration rule concerns inventory items, so a treasure socket skips this check.
    if (baseNGUI.as<InterInventory>() && !FitsSocketOfItem()) return OnClose();
    UICommon::Show(socket->tblItem ? buttonStoneChange : buttonStoneAdd, true);
    abilities->ClearVariation();
    if (socket->tblItem && socket->stoneData) ShowDifference(*socket->stoneData);
}

void UIISocketStone::ShowDifference(const _STONE_DATA& before)
{
    _ABILITY_INFO old;
    // Stores the total that the socketed stone gives now: base 100 with 20 added becomes 120.
    TableHelper::GetItemAbility(before.nItemID, before.nLevel, 0,
                                [&](int32_t ability, float base, float added) { old.value[ability] = base + added; });
    abilities->SetVariation(old);
    if (const auto power = abilities->Find(+eABILITY::BATTLE_POWER))
        power->SetVariation(+eABILITY::BATTLE_POWER, old.value[+eABILITY::BATTLE_POWER], true);
}

// ---- Insert, remove, replace

void UIISocketStone::OnStoneAdd() { baseNGUI.as<InterTreasure>() ? StoneAdd_Treasure() : StoneAdd_Inventory(); }
void UIISocketStone::OnStoneRemove()
{
    baseNGUI.as<InterTreasure>() ? StoneRemove_Treasure() : StoneRemove_Inventory();
}

void UIISocketStone::OnStoneChange()
{
    constexpr uint32_t theOldOneBreaks = 506;
    // Replacing has no request of its own: once the player agrees, the normal insertion runs for
    // the occupied socket.
    MessageBox::Ask(TableHelper::GetString(theOldOneBreaks), {this, &UIISocketStone::OnStoneAdd});
}

void UIISocketStone::StoneAdd_Inventory()
{
    // Checked again, because the selection may have changed since the buttons were updated.
    if (!FitsSocketOfItem()) return;
    const auto done = [self = Ref(this)](const auto& reply) {
        // Looks the window up when the reply arrives, since it may have been closed after the
        // request was sent.
        const auto bag = NGUIManager::instance()->GetUI<InterInventory>(NGType::Inventory, false);
        take(reply->StoneData, reply->ItemData, [bag](const auto& item) {
            if (bag) bag->SetSocketItem(item);
        });
        // Runs after take() has stored the items, so that the redrawn grid reads the new data.
        if (bag) bag->UpdateInvenData(true);
        if (self) self->OnClose();
    };
    const auto& item = baseNGUI.as<InterInventory>()->uiItemInfoStone->itemData;
    packets().Send_ReqStoneSlotIn(covered(done), nSerial, item->nSerial, SelectedSocketOfItem());
}

void UIISocketStone::StoneAdd_Treasure()
{
    baseNGUI.as<InterTreasure>()->uiTreasureUpgrade->uiTreasure4Stone->Send_ReqGiboStoneSlotIn(nSerial);
}

void UIISocketStone::StoneRemove_Inventory()
{
    const int32_t socket = SelectedSocketOfItem();
    if (socket == -1) return;
    const auto bag = baseNGUI.as<InterInventory>();
    // Called through take(), so the player's item is already up to date here.
    Send_ReqStoneSlotOut(socket, bag->uiItemInfoStone->itemData->nSerial, {this, [this, bag](const auto& item) {
                                                                               bag->SetSocketItem(item);
                                                                               OnClose();
                                                                           }});
}

void UIISocketStone::StoneRemove_Treasure()
{
    baseNGUI.as<InterTreasure>()->uiTreasureUpgrade->uiTreasure4Stone->Send_ReqGiboStoneSlotOut();
}

void UIISocketStone::Send_ReqStoneSlotOut(int32_t slot, int32_t itemSerial,
                                          Callback<void(const Held<_ITEM_DATA>&)> actionSuccess)
{
    constexpr int32_t fee = 10003;
    constexpr uint32_t question = 500, bagIsFull = 633;
    const _TABLE_SHOP* row = TableManager::instance()->mTableShop.Find(fee);
    // Without a fee row priced in rubies, nothing is asked or sent.
    if (!row || row->dwPriceType != +eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_RUBY) return;
    // The removed stone needs a free inventory slot, so this is checked before the player is asked
    // to pay.
    if (EmptyInvenSlot(*GameData::Inst()->_UserData) == -1) return InterMessage::Set(TableHelper::GetString(bagIsFull));

    const auto done = [actionSuccess](const auto& reply) { take(reply->StoneData, reply->ItemData, actionSuccess); };
    // The request is sent only after the player agrees. The lambda holds copies, because this
    // method has returned by then.
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(question), row->fPriceValue),
                    [=] { packets().Send_ReqStoneSlotOut(covered(done), slot, itemSerial); });
}
