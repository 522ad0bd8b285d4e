/*
 * Collects pairs of serial and count from the player's items and sends them to the shop as one
 * sale. A change of a toggle rebuilds the list from `filter` and so drops single picks; taps in
 * the inventory then add or remove single entries. Changes of `listSell` end in `UpdateSellList`,
 * which redraws the rows, the totals and the marks in the inventory. While open, the panel takes
 * over the click and update callbacks of the inventory panel in the same window; `OnClose`
 * releases them and saves the filter.
 */
#include "features/items/UIBatchSell.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Settings.h"
#include "features/items/InterInventory.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/items/UIInventorySort.h"
#include "features/shop/InterShop.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIBatchSell.json", UIBatchSell)

constexpr const char* filterKey = "SellFilter";
constexpr int32_t firstType = 8; // first bit of the types

/// Whether the item is a costume or a couple ring. The filters never select these, because players value them.
bool isDear(const ItemSerialPower& item)
{
    return item.dwItemType == eITEMTYPE::ITEMTYPE_COSTUME || item.dwEquipItemType == eEQUIPTYPE::EQUIPTYPE_COUPLE;
}
} // namespace

void UIBatchSell::created()
{
    // Runs when the table has placed its rows, so a rebuilt list does not keep the scroll offset
    // of the old one.
    uiTable->onReposition.add({this, [this] { scrollView->resetPosition(); }});
    filter = static_cast<int32_t>(Settings::integer(filterKey));
    constexpr uint32_t weapons = 10241;
    for (int32_t i = 0; i < 6; ++i) {
        toggleType[i]->label->setText(TableHelper::GetString(weapons + i));
        // The shift binds tighter than `&`, so one bit is tested. A saved filter of 513 (bits 9
        // and 0) switches on type toggle 1 and grade toggle 0.
        toggleType[i]->setWithoutNotice(filter >> (firstType + i) & 1);
        // Grades count from 1, but toggles and bits from 0, hence `i + 1`.
        toggleGrade[i]->label->setText(std::string(GameData::gradeColor[i + 1]) + TableHelper::GetGradeName(i + 1));
        toggleGrade[i]->setWithoutNotice(filter >> i & 1);
        for (const auto& toggle : {toggleType[i], toggleGrade[i]}) toggle->onChange.add({this, &UIBatchSell::OnFilter});
    }
}

// Null if the panel's window is not an inventory window, so callers have to test the result.
Ref<UIInventory> UIBatchSell::inventory() const
{
    const auto bag = baseNGUI.as<InterInventory>();
    return bag ? bag->uiInventory : nullptr;
}

void UIBatchSell::OnOpen()
{
    UIInternalBase::OnOpen();
    UIInventorySort::Setting(uiTable, GameData::Inst()->_UserData);
    if (const auto bag = inventory()) {
        bag->slotClickType = UIInventory::Select;
        bag->onClickItem = {this, &UIBatchSell::AddItem};
        bag->onUpdateItemState = {this, &UIBatchSell::UpdateInventoryItemState};
        bag->goButton->setActive(false);
    }
    // Selects anew from the toggles at each opening. Comes after the inventory is set up, because
    // it also marks the slots there.
    OnFilter();
}

void UIBatchSell::OnClose()
{
    // A repeated close must not reset the inventory's callbacks again or save the settings.
    if (!object()->isOn()) return;
    UIInternalBase::OnClose();
    if (const auto bag = inventory()) {
        bag->GetSlots([](const Ref<IconSlot>& slot) {
            slot->SetBlock(false, false);
            slot->SetSelect(false);
        });
        bag->slotClickType = UIInventory::ItemInfo;
        bag->onClickItem = {};
        bag->onUpdateItemState = {};
        bag->goButton->setActive(true);
    }
    Settings::setInteger(filterKey, filter);
    Settings::save();
}

// ---- List

bool UIBatchSell::IsSellCondition(const _ITEM_DATA& itemData, uint32_t dwCanStoreSell)
{
    return dwCanStoreSell == 0 || itemData.nLock == 1 || IsWorn(user(), itemData.nSerial);
}

void UIBatchSell::OnFilter()
{
    filter = 0;
    // With type toggle 2 and grade toggle 0 on, bits 10 and 0 are set: 1024 + 1 = 1025.
    for (int32_t i = 0; i < 6; ++i) filter |= toggleType[i]->value() << (firstType + i) | toggleGrade[i]->value() << i;
    Filter();
}

void UIBatchSell::Filter()
{
    listSell.clear();
    GetItemData(user(), [this](const Held<_ITEM_DATA>& item) {
        const auto ability = PlayerAbilityTool::GetItemDataAbility(*item);
        // Stricter than a tap: `AddItem` accepts improved items, costumes and couple rings.
        if (!ability || IsSellCondition(*item, ability->dwCanStoreSell) || IsImproved(*item) || isDear(*ability))
            return;
        // The range test has to come first, since grade 0 would give an invalid shift. Grade 3
        // tests bit 2.
        const bool isGrade = ability->dwGrade >= 1 && ability->dwGrade <= 6 && filter >> (ability->dwGrade - 1) & 1;
        // Needs both the grade and the type, so if all toggles of either kind are off, the list is
        // empty. Stacks are listed whole.
        if (isGrade && filter >> (firstType + ability->tab) & 1) listSell.push_back({item->nSerial, item->nCount});
    });
    UpdateSellList();
}

void UIBatchSell::AddItem(const Held<_ITEM_DATA>& itemData)
{
    const auto ability = itemData ? PlayerAbilityTool::GetItemDataAbility(*itemData) : nullptr;
    if (!ability || IsSellCondition(*itemData, ability->dwCanStoreSell)) return;
    // `std::erase_if` returns the number of removed entries, so one pass both finds and removes
    // the item. Above 0, this tap was a removal.
    if (std::erase_if(listSell, [&](const SellItem& sold) { return sold.nSerial == itemData->nSerial; }) != 0)
        return UpdateSellList();
    // Runs at once for a single item, or after the player has chosen a quantity for a stack. A
    // quantity below 1 leaves the list unchanged.
    const auto add = [this](int32_t serial, int32_t count) {
        if (count < 1) return;
        listSell.push_back({serial, count});
        UpdateSellList();
    };
    if (itemData->nCount == 1) return add(itemData->nSerial, 1);
    NGUIManager::instance()
        ->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true)
        ->Open(InterSubQuestMsg02::Sell, itemData, {this, add}, itemData->nCount);
}

void UIBatchSell::OnClickRemove(const Ref<IconSlot>& slot)
{
    const int32_t serial = slot->itemData ? slot->itemData->nSerial : 0;
    std::erase_if(listSell, [&](const SellItem& sold) { return sold.nSerial == serial; });
    UpdateSellList();
}

void UIBatchSell::Clear()
{
    listSell.clear();
    UpdateSellList();
}

// ---- Display

void UIBatchSell::UpdateSellList()
{
    UICommon::DestroyActiveChild(uiTable->object());
    int64_t gold = 0;
    for (const SellItem& sold : listSell) {
        // The list holds only numbers, so the item is looked up again at each redraw. An item that
        // is gone gets no row and adds no gold.
        const auto item = GetItemData(user(), sold.nSerial);
        const auto ability = item ? PlayerAbilityTool::GetItemDataAbility(*item) : nullptr;
        if (!ability) continue;
        const auto slot = baseIconSlot.copy(uiTable->object());
        slot->onClickItem = {this, &UIBatchSell::OnClickRemove};
        slot->power = ability->equipPower();
        slot->SetItemIcon(item);
        // Tests the size of the stack, not the chosen quantity, so selling 1 of 20 still shows the
        // 1.
        if (item->nCount > 1) slot->UpdateCount(sold.nCount);
        // Widened before the multiplication: 5,000,000 gold for each of 1,000 items is
        // 5,000,000,000, too much for 32 bits.
        gold += int64_t(slot->tblItem->dwSellPriceGold) * sold.nCount;
    }
    uiTable->reposition();
    labelGold->setText(UICommon::GetDigitNumber(gold));
    labelCount->setText(StringMng::Format("{0}/{1}", listSell.size(), user().nBuySlot[0]));
    UpdateInventoryItemState();
}

void UIBatchSell::UpdateInventoryItemState()
{
    const auto bag = inventory();
    if (!bag) return;
    // Also runs as the inventory's own update callback. Slots without an item get false for both
    // states, which removes marks left by an earlier item.
    bag->GetSlots([this](const Ref<IconSlot>& slot) {
        const auto& item = slot->itemData;
        const bool isListed = item && std::ranges::find(listSell, item->nSerial, &SellItem::nSerial) != listSell.end();
        slot->SetSelect(isListed);
        slot->SetBlock(item && slot->tblItem && IsSellCondition(*item, slot->tblItem->dwCanStoreSell), false);
    });
}

void UIBatchSell::OnSell()
{
    if (listSell.empty()) return;
    std::vector<int32_t> serials, counts;
    for (const SellItem& sold : listSell) {
        serials.push_back(sold.nSerial);
        counts.push_back(sold.nCount);
    }
    // The list stays until the shop calls back. The inventory is reloaded before `Clear`, whose
    // redraw then updates the marks on the new contents.
    const auto done = [this](int32_t) {
        if (const auto bag = inventory()) {
            bag->resetPosition = -1;
            bag->UpdateData();
        }
        Clear();
    };
    InterShop::OnSell(serials, counts, {this, done});
}
