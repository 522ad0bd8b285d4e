/*
 * Collects items to salvage in `listSacrifices` and sends them as one request after a
 * confirmation. The type and grade filters add and drop items in bulk, and a click on a listed
 * slot removes one. CheckCondition() redraws the list and totals the price, and it runs again
 * before anything is sent. A reply updates the inventory first, then the result panel opens, and
 * the tab starts again empty.
 */
#include "features/items/UIItemUpgradeBreakDown.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeBreakDown)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeBreakDown)

constexpr uint32_t questionText = 107;
} // namespace

void UIItemUpgradeBreakDown::Clear()
{
    UIItemUpgradeBase::Clear();
    // Forgetting the listed serials lets the filters select items again that the player had
    // removed.
    listed_.clear();
    UpdateSacrificesList();
    NGUIManager::StartCoroutine_NextFrame({{this, [this] {
                                                // The toggles are switched without notice because a
                                                // notice would run OnFilter() for each of them.
                                                for (const auto& toggle : toggleType) toggle->setWithoutNotice(false);
                                                for (const auto& toggle : toggleGrade) toggle->setWithoutNotice(false);
                                            }}});
}

bool UIItemUpgradeBreakDown::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = rowOf(itemData);
    // An item that is already selected passes even if its row is missing or has no
    // `dwdestruction`.
    return IsChosen(itemData) || (row && row->dwdestruction != 0);
}

// ---- Selection

void UIItemUpgradeBreakDown::UpdateSacrificesList()
{
    UICommon::DestroyActiveChild(uiTable->object());
    for (const auto& item : listSacrifices) {
        const auto slot = baseIconSlot.copy(uiTable->object());
        slot->SetItemIcon(item);
        slot->UpdateCount(1);
        // Records every item shown, whether a filter or the player selected it. OnFilter() reads
        // this set to tell a new item from one that was taken out by hand.
        listed_.insert(item->nSerial);
        slot->onClickItem = {this, &UIItemUpgradeBreakDown::OnClickRemove};
    }
    uiTable->reposition();
    SetSlotStep(listSacrifices.empty() ? 0 : 1);
    UpdateSacrificesCount();
    if (const auto window = interItemUpgrade()) window->bUpdateInventoryItemState = true;
}

void UIItemUpgradeBreakDown::OnClickRemove(const Ref<IconSlot>& iconSlot)
{
    const auto chosen = std::ranges::find(listSacrifices, iconSlot->itemData);
    // The serial stays in `listed_`, so the filters do not bring the item back until Clear()
    // empties the set.
    if (chosen != listSacrifices.end()) listSacrifices.erase(chosen);
    UpdateSacrificeCount();
    UpdateCondition();
}

void UIItemUpgradeBreakDown::OnClickClear()
{
    Clear();
    UpdateCondition();
}

bool UIItemUpgradeBreakDown::CheckCondition()
{
    // The check also redraws the list, so the slots match `listSacrifices` whenever the price is
    // set.
    UpdateSacrificesList();
    int64_t price = 0;
    for (const auto& item : listSacrifices) price += TableHelper::GetPriceDestruction(item->nItemID);
    // SetPrice() comes first so that it also runs for an empty list, with a price of 0. Two items
    // that cost 300 and 500 give 800.
    return SetPrice(price) && !listSacrifices.empty();
}

// ---- Filters

bool UIItemUpgradeBreakDown::IsPicked(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = rowOf(itemData);
    // Grades count from 1 and toggles from 0: grade 3 reads toggleGrade[2]. Grade 0 must be
    // rejected before the subtraction, and grade 7 has no toggle.
    if (!row || row->dwGrade < 1 || row->dwGrade > toggleGrade.size()) return false;
    const auto tab = static_cast<size_t>(TableHelper::GetInventoryTab(row));
    // Both groups must agree. With a type switched on but no grade, nothing is picked.
    return tab < toggleType.size() && toggleType[tab]->value() && toggleGrade[row->dwGrade - 1]->value();
}

void UIItemUpgradeBreakDown::OnFilter()
{
    GetItemData(user(), [this](const Held<_ITEM_DATA>& item) {
        if (item->nLock == 1 || IsWorn(user(), item->nSerial) || !Condition_SacrificeItem(*item)) return;
        const auto chosen = std::ranges::find(listSacrifices, item);
        const bool isPicked = IsPicked(*item), isChosen = chosen != listSacrifices.end();
        // Measured anew for each item, since the list changes during the pass. With 39 selected
        // and two new matches, the first is added and the second is not, unless a removal in
        // between frees a place.
        const bool hasRoom = std::cmp_less(listSacrifices.size(), maxSacrifice);
        if (isPicked && !isChosen && hasRoom && !IsImproved(*item) && !listed_.contains(item->nSerial)) {
            listSacrifices.push_back(item);
        } else if (!isPicked && isChosen) {
            listSacrifices.erase(chosen);
            // Unlike a removal by click, this one is forgotten, so switching the filter on again
            // selects the item again.
            listed_.erase(item->nSerial);
        }
    });
    UpdateSacrificeCount();
    UpdateCondition();
}

// ---- Request

void UIItemUpgradeBreakDown::OnButton1()
{
    if (!CheckCondition()) return;
    const std::string question = StringMng::Format(TableHelper::GetString(questionText), listSacrifices.size());
    MessageBox::Ask(question, {this, [this] {
                                   // The selection or the means to pay may have changed while the
                                   // question was open.
                                   if (CheckCondition()) Send_ReqItemDestruction();
                               }});
}

void UIItemUpgradeBreakDown::Send_ReqItemDestruction()
{
    uiButton->setEnabled(false);
    // The proposed target is shared with the window, so it is withdrawn before the item can be
    // destroyed. It stays withdrawn if the request is refused.
    if (targetItemData && IsChosen(*targetItemData)) {
        interItemUpgrade()->ChangeTargetItemData(nullptr);
        interItemUpgrade()->RefreshTabButton();
    }
    InterWait::Show(true, 10, {this, &UIItemUpgradeBreakDown::UpdateCondition});
    const auto done = [tab = Ref(this)](const auto& reply) {
        // The inventory is updated even if the tab no longer exists. Only the display depends on
        // `tab`.
        UpdateItemData(user(), reply->ItemData);
        UpdateItemData(user(), reply->ResultInvenItemData);
        if (tab) tab->ShowResult(*reply);
    };
    const auto refused = [tab = Ref(this)](int32_t) {
        if (tab) tab->BeginAnew();
    };
    // The array size must match `maxSacrifice`, which the constructor sets to 40.
    packets().Send_ReqItemDestruction(uncovering(done, refused), Serials<40>());
}

void UIItemUpgradeBreakDown::ShowResult(_PACKET_RESPONSE_ITEM_DESTRUCTION& reply)
{
    if (interItemUpgrade()->IsOpened() && isActive()) {
        for (_ITEM_DATA& item : reply.ResultItemData)
            if (item.nItemID != 0) item.nSerial = -1; // not an item of the inventory
        interItemUpgrade()->uiItemUpgradeResult2->OnOpen(reply.ResultItemData);
    }
    BeginAnew();
}

void UIItemUpgradeBreakDown::BeginAnew()
{
    const auto window = interItemUpgrade();
    // A closed window needs no reset here, as Opening() clears the tab.
    if (!window->IsOpened()) return;
    OnClickClear();
    window->UpdateUpgradeItem();
}
