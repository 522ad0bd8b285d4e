/*
 * Shows the details of one item, with either the equipment or the usage body, and the buttons that
 * the owning window supplies. SetData() clears the old content, fills name and body, then calls
 * onUpdateButton so that the window can set the buttons through ActionButtonBottom(). If a
 * creature is given, a repeated check updates the count and closes the view once nothing is left.
 * OnClose() runs the close action and removes the marks from the equipment views.
 */
#include "features/items/UIItemInfoNew.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/growth/InterPetBook.h"
#include "features/items/InterInventory.h"
#include "features/items/ItemInfoPower.h"
#include "features/items/ItemTexts.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIItemInfoNew.json", UIItemInfoNew)
} // namespace

void UIItemInfoNew::SetItemInfoType(ItemInfoType type)
{
    itemInfoType = type;
    itemInfoEquip->goLeftButton->setActive(IsOwn());
    itemInfoUse->goLeftButton->setActive(IsOwn());
}

void UIItemInfoNew::SetData(const Held<_CREATURE_PC>& newCreature, const Held<_ITEM_DATA>& newItem, Action onClose)
{
    // An empty slot leaves the present content as it is.
    if (!newItem || newItem->nSerial == 0) return;
    const auto creature = newCreature; // copies, because Clear resets the members that the parameters may refer to
    const auto item = newItem;
    // Buttons that were switched off stay off only if the same item is shown again in an open
    // view. This must be read before the view is activated and Clear() runs.
    isOff = isOff && object()->isOn() && item == itemData;
    object()->setActive(true);
    Clear();
    creaturePC = creature;
    itemData = item;
    // Set after Clear(), which empties the action.
    actionClose = std::move(onClose);
    tbl = TableManager::instance()->mTableItem.Find(itemData->nItemID);

    ShowName();
    ShowBody();
    onUpdateButton(this, itemData, tbl);
    // Clear() has cancelled the previous call, so two never run side by side.
    if (creaturePC) CallEvery(1, 1, {this, &UIItemInfoNew::InvokeUpdate});
}

void UIItemInfoNew::ShowName()
{
    // An unknown item shows its number in red and no icon.
    if (!tbl) return labelName->setText("[ff0000]" + std::to_string(itemData->nItemID));
    constexpr uint32_t highest = 7;
    if (tbl->dwGrade == highest) {
        labelName->setText(tbl->ItemName());
        labelName->setGradient(UICommon::ColorRGB(0xFFBF40, 1), UICommon::ColorRGB(0xFF0000, 1));
    } else {
        labelName->setText(std::string(GameData::gradeColor[tbl->dwGrade]) + tbl->ItemName());
        // Resets the gradient, because the label may still have the one of the highest grade.
        labelName->setGradient({1, 1, 1}, {0.7f, 0.7f, 0.7f});
    }
    iconSlot->SetItemIcon(itemData);
}

void UIItemInfoNew::ShowBody()
{
    if (!tbl) return;
    // Clear() has hidden both bodies, so just the one filled here appears.
    if (!ItemTexts::IsEquipment(tbl->dwItemType)) {
        itemInfoUse->SetItemInfo(this);
        return itemInfoUse->SetData();
    }
    itemInfoEquip->SetItemInfo(this);
    itemInfoEquip->SetData();
    if (tbl->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP || tbl->dwItemType == eITEMTYPE::ITEMTYPE_COSTUME)
        UpdateAbilityCompare();
}

// Passes the members themselves, which is why SetData() copies them before clearing.
void UIItemInfoNew::Refresh() { SetData(creaturePC, itemData, actionClose); }

void UIItemInfoNew::Clear()
{
    iconSlot->Clear();
    labelName->setText("");
    // Dropped without being run; only OnClose() runs it.
    actionClose = {};
    creaturePC = nullptr;
    CancelCall({this, &UIItemInfoNew::InvokeUpdate});
    for (const auto& button : buttons) {
        button->onClick.clear();
        button->setEnabled(true);
        UICommon::Show(button, false);
    }
    itemInfoEquip->Clear();
    UICommon::Show(itemInfoEquip, false);
    itemInfoUse->Clear();
    UICommon::Show(itemInfoUse, false);
}

void UIItemInfoNew::OnClose()
{
    // Makes a second call harmless, so the close action does not run twice.
    if (!object()->isOn()) return;
    UIInternalBase::OnClose();
    isOff = false;
    // Empties the member before the call, so that an action that closes or refills the view does
    // not meet itself again.
    std::exchange(actionClose, {})();
    CancelCall({this, &UIItemInfoNew::InvokeUpdate});
    if (itemInfoType != ItemInfoType::Inventory) return;
    // Unmarks the slot that the item would go into.
    if (const auto bag = baseNGUI.as<InterInventory>(); bag && bag->uiEquip)
        bag->uiEquip->SetSelectIcon(eEQUIPSLOT(-1));
    if (const auto pets = baseNGUI.as<InterPetBook>()) pets->uiPet->SetSelectIcon(ePETEQUIPSLOT(-1));
}

void UIItemInfoNew::InvokeUpdate()
{
    if (itemData->nCount == 0) return OnClose(); // used up, sold or moved
    iconSlot->UpdateCount();
}

// ---- Buttons

void UIItemInfoNew::ActionButtonBottom(int32_t index, const std::string& name, Action action)
{
    const auto& button = buttons.at(index);
    if (!button) return;
    // An empty name hides the button. A name without an action shows it disabled, and isOff
    // disables it even with one.
    const bool shows = button->label && !name.empty();
    button->onClick.clear();
    UICommon::Show(button, shows);
    if (!shows) return;
    button->setEnabled(action && !isOff);
    button->label->setText(name);
    if (action) button->onClick.set(std::move(action));
}

void UIItemInfoNew::SwitchOffButtons()
{
    // Remembered, so that ActionButtonBottom() does not enable the buttons again when the same
    // item is refreshed.
    isOff = true;
    for (const auto& button : buttons) button->setEnabled(false);
}

void UIItemInfoNew::RepositionButtons()
{
    // The buttons share the width.
    constexpr int width = 344, gap = 10, widest = 240;
    const auto count =
        static_cast<int>(std::ranges::count_if(buttons, [](const auto& b) { return b && b->object()->isOn(); }));
    // Each button brings its own gap: two get 354 / 2 - 10 = 167, and 167 + 10 + 167 fills 344. A
    // single one would get 344 and is limited to 240. The count check also avoids a division by
    // zero.
    for (const auto& button : buttons)
        if (button && count > 0) button->body()->setWidth(std::min((width + gap) / count - gap, widest));
    if (tableButtons) tableButtons->reposition();

    // Without buttons, the text may use their space.
    const float height = count > 0 ? 400 : 460;
    for (const Opt<UIScrollView>& view : {itemInfoEquip->panel, itemInfoUse->panel}) {
        if (!view) continue;
        const float viewWidth = view->panel()->viewSize().x;
        // The centre lies half the height below 0, so the top edge stays at 0 for both heights.
        view->panel()->setView({viewWidth / 2, -height / 2}, {viewWidth, height});
        view->resetPosition();
    }
}

// ---- Sockets and comparison

Ref<IconSlot> UIItemInfoNew::SetStoneDefaultSlot()
{
    if (!itemInfoEquip) return nullptr;
    const auto& slots = itemInfoEquip->stoneSlots;
    // Looks for the first empty socket the item really has. With three sockets and the first two
    // filled it selects index 2; if all are filled, it falls back to 0.
    const size_t count = std::min<size_t>(tbl ? tbl->dwSlot : 0, slots.size());
    size_t index = 0;
    while (index < count && slots[index]->tblItem) ++index;
    if (index >= count) index = 0;
    itemInfoEquip->SetStoneAbility(static_cast<int32_t>(index), false);
    return slots[index];
}

void UIItemInfoNew::UpdateAbilityCompare()
{
    if (!tbl) return;
    Ref<UIItemInfoNew> beside;
    if (const auto bag = baseNGUI.as<InterInventory>(); bag && bag->uiEquip) beside = bag->uiEquip->uiItemInfo;
    // In the pet book, its equipment view replaces the one of the inventory.
    if (const auto pets = baseNGUI.as<InterPetBook>()) beside = pets->uiPet->uiItemInfo;
    // Compares only with an open view of the same equipment type; otherwise null is passed on.
    const bool isAlike =
        beside && beside->object()->isActive() && beside->tbl && beside->tbl->dwEquipItemType == tbl->dwEquipItemType;
    itemInfoEquip->UpdateAbilityCompare(isAlike ? beside->itemData : nullptr);
}

// ---- Developer builds

void UIItemInfoNew::created()
{
#ifdef NDEBUG
    constexpr bool isForDevelopers = false;
#else
    const bool isForDevelopers = static_cast<bool>(baseNGUI.as<InterInventory>());
#endif
    // Release builds hide this object everywhere, other builds show it in the inventory window.
    goCalculation->setActive(isForDevelopers);
}

void UIItemInfoNew::OnCalculation()
{
    if (const auto table = ItemInfoPower::Of(baseNGUI)) table->SetAbilityCharater(*itemData);
}

void UIItemInfoNew::OnCalculationEquip()
{
    if (const auto table = ItemInfoPower::Of(baseNGUI)) table->SetAbilityEquip(*itemData);
}
