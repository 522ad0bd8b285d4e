/*
 * Crafts skill books from a material that the player picks in the inventory. RegistCombineItem
 * finds the recipe, keeps it in tblCombine and sets the state to NOTENOUGH or READY.
 * OnClickCombine sends the request, and onCombine applies the reply and starts the effect with the
 * new book. The button is enabled only in READY, which is set only after tblCombine, and
 * OnClickCombine relies on this.
 */
#include "features/growth/UISkillCombine.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterSkillList.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/RecordTables.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

void UISkillCombine::created()
{
    uiInventory->uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::SkillList);
    uiInventory->uiItemInfo->onUpdateButton = {baseNGUI.as<InterSkillList>(),
                                               &InterSkillList::ItemInfoButton_Inventory};
    constexpr int32_t others = 5;
    uiInventory->EnableTab(others, std::array{false, false, false, false, true, true});
    uiInventory->UpdateCondition([](const Ref<IconSlot>& slot) {
        const eITEMTYPE type = slot->tblItem->dwItemType;
        return type != eITEMTYPE::ITEMTYPE_SKILLBOOK_MATERIAL && type != eITEMTYPE::ITEMTYPE_SKILLBOOK;
    });
    fxSkillItemUpgrade->uiSkillCombineResult = uiSkillCombineResult;
}

void UISkillCombine::Opening()
{
    Clear();
    uiInventory->UpdateData();
}

void UISkillCombine::Closing()
{
    if (GameData::Inst()) uiInventory->uiItemInfo->OnClose(); // the client may be shutting down
}

void UISkillCombine::Clear()
{
    tblCombine = nullptr;
    itemSlot->Clear();
    labelCost->setText("0");
    SetState(STATE::NONE);
}

// Each state shows exactly one widget: the instruction in NONE, the count in NOTENOUGH and the
// skill in READY.
void UISkillCombine::SetState(STATE newState)
{
    state = newState;
    labelMessage->object()->setActive(state == STATE::NONE);
    labelCount->object()->setActive(state == STATE::NOTENOUGH);
    uiSkillInfo->object()->setActive(state == STATE::READY);
    buttonCombine->setEnabled(state == STATE::READY);
}

void UISkillCombine::RegistCombineItem(const Held<_ITEM_DATA>& item)
{
    const _TABLE_ITEM* row = nullptr;
    // A recipe can be found only if TryGetTable has succeeded, so row can be used below without
    // another check.
    const _TABLE_COMBINE* const recipe =
        TryGetTable(*item, row) ? TableManager::instance()->mTableCombine.Find(row->dwItem_Ability_index) : nullptr;
    // An item without a recipe leaves the previous selection as it is.
    if (!recipe) return;
    Clear(); // removes the previous recipe, which must not be crafted any more
    const int32_t needed = recipe->dwValue[0];
    itemSlot->SetItemIcon(item->nItemID, item->nCount, needed);
    // An item that leads to a recipe but is not its first ingredient only appears in the slot. The
    // state stays NONE, so it cannot be crafted.
    if (item->nItemID != recipe->dwReqItem[0]) return;

    tblCombine = recipe;
    // The price type is the index: 1 is gold_1, 2 is gem_1 and 3 is socialpoint. Type 0 keeps the
    // "0" that Clear has set. A type above 3 shows its price next to the previous sprite.
    constexpr std::array currencies{"", "gold_1", "gem_1", "socialpoint"};
    const int32_t currency = recipe->dwPriceType[0];
    if (currency > 0 && currency < std::ssize(currencies)) spriteCost->setSpriteName(currencies[currency]);
    if (currency != 0) labelCost->setText(UICommon::GetDigitNumber(recipe->dwPricevalue[0]));

    const int64_t held = CountUsable(user(), item->nItemID);
    labelCount->setText(StringMng::Format("{0:N0}/{1:N0}", held, needed));
    uiSkillInfo->SetData(SkillManager::SkillBaseInfo(row->dwItem_Ability_index), true);
    // With 10 needed, 7 held gives NOTENOUGH and the text "7/10", while 10 held gives READY.
    SetState(held < needed ? STATE::NOTENOUGH : STATE::READY);
}

void UISkillCombine::OnClickCombine()
{
    Analytics::LogEvent("skill_combine");
    constexpr uint32_t bagIsFull = 312;
    if (EmptyInvenSlotCount(user()) < 1) return MessageBox::Set(TableHelper::GetString(bagIsFull));
    const auto material = FindUsable(user(), tblCombine->dwReqItem[0], tblCombine->dwValue[0]);
    if (!material) return; // the materials must be in one stack
    const auto combined = [this](const auto& reply) { onCombine(reply); };
    packets().Send_ReqSkillCombine(covered(this, combined), tblCombine->dwID, std::array{material->nSerial, 0, 0, 0});
    // Must follow the request, which still reads tblCombine. It also disables the button, so a
    // second tap cannot send the same request again.
    Clear();
}

void UISkillCombine::onCombine(const Held<_PACKET_RESPONSE_COMBINE>& reply)
{
    UpdateItemData(user(), reply->ResultItemData);
    UpdateItemData(user(), reply->MaterialItemData);
    // Comes after both item updates, so that the inventory shows the new book and the reduced
    // materials.
    uiInventory->UpdateData();
    baseNGUI->CheckNewContent(false); // the book's skill may be available now
    const auto book = part(reply, reply->ResultItemData);
    fxSkillItemUpgrade->OnOpen(book, book);
}
