/*
 * Carries an upgrade tab from choosing items to showing the result. Inventory taps arrive in
 * ClickInventoryItem, which sets the target first and then offers further items as materials.
 * BeginUpgrade takes copies of the chosen items and locks the button; EndUpgrade applies the reply
 * to the inventory and passes those copies to ShowUpgrade. After the result or its animation,
 * TakeNextTarget selects the item to go on with. The slots, the lists of added items and
 * `dicSacrificeCount` describe the same selection and have to change together.
 */
#include "features/items/UIItemUpgradeBase.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Theme.h"
#include "engine/Timed.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/Pets.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/TableHelper.h"
#include "ui/InterItemPower.h"
#include "ui/InterWait.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
// A separate record keeps the old values when the shared one changes. Null stays null.
Held<_ITEM_DATA> copyOf(const Held<_ITEM_DATA>& item) { return item ? std::make_shared<_ITEM_DATA>(*item) : nullptr; }
} // namespace

void UIItemUpgradeBase::created()
{
    const auto prepare = [this](const Opt<IconSlot>& slot, bool (UIItemUpgradeBase::*accepts)(const _ITEM_DATA&) const,
                                void (UIItemUpgradeBase::*clear)()) {
        // A tab may lack some of the three slots.
        if (!slot) return;
        slot->onCheckCondition = {this, [this, accepts](const _ITEM_DATA& item) { return (this->*accepts)(item); }};
        slot->onClickItem = {this, [this, clear](const Ref<IconSlot>&) { (this->*clear)(); }};
    };
    prepare(targetItem, &UIItemUpgradeBase::Condition_TargetItem, &UIItemUpgradeBase::OnClearTargetItem);
    prepare(addItem, &UIItemUpgradeBase::Condition_AddIItem, &UIItemUpgradeBase::OnClearAddIItem);
    prepare(addItem2, &UIItemUpgradeBase::Condition_AddIItem2, &UIItemUpgradeBase::OnClearAddIItem2);
    MaterialPanel::created();
}

std::string UIItemUpgradeBase::tabName() const { return toggle ? Localization::text(toggle->label->text()) : ""; }

Ref<InterItemUpgrade> UIItemUpgradeBase::interItemUpgrade() const { return baseNGUI.as<InterItemUpgrade>(); }

void UIItemUpgradeBase::Clear()
{
    // The lists must go with the slots, because SetAddItem decides from the list whether a tap
    // adds or removes.
    listAdds.clear();
    listAdds2.clear();
    for (const auto& slot : {targetItem, addItem, addItem2})
        if (slot) slot->Clear();
    MaterialPanel::Clear();
}

// ---- Opening

bool UIItemUpgradeBase::IsOpenCheck() const
{
    if (!GameData::CheckContentLimit(contentLimit)) return false;
    // Without a target the tab can open, and the player chooses one there.
    return !targetItemData || Condition_TargetItem(*targetItemData);
}

void UIItemUpgradeBase::TellWhyClosed() const
{
    // Tests a copy at level 1, so the real item keeps its level.
    _ITEM_DATA lower = targetItemData ? *targetItemData : _ITEM_DATA();
    lower.nLevel = 1;
    if (MaxLevel() != 0 && Condition_TargetItem(lower)) TellMaxLevel(); // the level is the only reason
}

void UIItemUpgradeBase::OnClick_CheckOpen()
{
    if (!IsOpenCheck()) return TellWhyClosed();
    NGUIManager::StartCoroutine_NextFrame({{this, [this] {
                                                const auto window = interItemUpgrade();
                                                // The window may have closed during the frame of
                                                // waiting.
                                                if (!window->IsOpened()) return;
                                                // Set without notice, because ChangeTab is called
                                                // directly.
                                                toggle->setWithoutNotice(true);
                                                window->ChangeTab(this);
                                            }}});
}

bool UIItemUpgradeBase::RefreshTabButton() const
{
    const bool canOpen = IsOpenCheck();
    toggle->label->setColor(Theme::color(canOpen ? "paper" : "ash 55%"));
    return canOpen;
}

// ---- Target and materials

bool UIItemUpgradeBase::ClickInventoryItem(const Held<_ITEM_DATA>& itemData, bool argument, bool allQuantity)
{
    // A tap concerns the target if none is chosen yet, or if it hits the target again. Serials are
    // compared, since the same item may come in another record.
    const bool isTarget = targetItem && (!target() || (itemData && itemData->nSerial == target()->nSerial));
    if (isTarget) {
        SetTargetItem(itemData, argument);
        UpdateSacrificesCount();
        return true;
    }
    if (!itemData) return true;
    MaterialPanel::ClickInventoryItem(itemData, argument, allQuantity);
    // Each slot's condition decides by itself, so one tap can fill more than one role.
    if (addItem && Condition_AddIItem(*itemData)) SetAddItem(itemData);
    if (addItem2 && Condition_AddIItem2(*itemData)) SetAddItem2(itemData);
    return true;
}

void UIItemUpgradeBase::SetTargetItem(Held<_ITEM_DATA> itemData, bool targetOverlap)
{
    if (!targetItem) return;
    // A second tap on the target deselects it. `targetOverlap` prevents that when the same item is
    // to be loaded again after an upgrade.
    if (itemData && target() && itemData->nSerial == target()->nSerial && !targetOverlap) itemData = nullptr;
    // `itemData` is a parameter by value, so it still holds the item when Clear() empties the slot
    // it may have come from.
    Clear();
    // An item that is refused leaves the tab without a target.
    if (itemData && !Condition_TargetItem(*itemData)) return;
    targetItem->SetItemIcon(itemData);
    targetItemData = itemData;
    const auto window = interItemUpgrade();
    if (!itemData || itemData->nSerial > 0)
        window->ChangeTargetItemData(itemData); // a stone in a socket is a target for this tab only
    window->RefreshTabButton();
    if (constexpr int32_t jewels = 2; !itemData && window->uiInventory->GetFilterType() > jewels) window->ShowBagTab();
    SetSlotStep(itemData ? 1 : 0);
    ChangeDoneTargetItem();
    UpdateCondition();
}

void UIItemUpgradeBase::SetAddItem(std::vector<Held<_ITEM_DATA>>& list, IconSlot& slot,
                                   const Held<_ITEM_DATA>& itemData)
{
    // Acts as a switch: a chosen item is removed, any other is added. Records are compared here,
    // not serials.
    if (std::erase(list, itemData) != 0) {
        slot.Clear();
    } else {
        // With `maxAdd` at 1 and one item chosen, another tap is ignored until the first item is
        // removed.
        if (std::cmp_greater_equal(list.size(), maxAdd)) return;
        list.push_back(itemData);
        slot.SetItemIcon(itemData);
    }
    UpdateSacrificeCount();
    UpdateCondition();
}

void UIItemUpgradeBase::UpdateSacrificeCount()
{
    MaterialPanel::UpdateSacrificeCount();
    // Added on top of the base class's count, so a stack chosen once in each list counts as 2
    // units.
    for (const auto* list : {&listAdds, &listAdds2})
        for (const auto& chosen : *list) ++dicSacrificeCount[chosen->nSerial];
}

int32_t UIItemUpgradeBase::UnitsLeft(const _ITEM_DATA& itemData) const
{
    // The serial must already have an entry in `dicSacrificeCount`, because at() does not create
    // one. A stack of 10 with 3 units chosen leaves 7.
    if (maxSacrifice > 1) return itemData.nCount - dicSacrificeCount.at(itemData.nSerial);
    // With a single sacrifice, the slot knows how many units are needed, and the whole amount is
    // subtracted.
    for (const auto& slot : {sacrificeItem, addItem, addItem2})
        if (slot && slot->itemData && slot->itemData->nSerial == itemData.nSerial)
            return itemData.nCount - slot->needCount;
    return itemData.nCount;
}

void UIItemUpgradeBase::RemoveItem(const Held<_ITEM_DATA>& itemData) { interItemUpgrade()->RemoveItem(itemData); }

/// Deselects the item of a slot, like a tap in the inventory.
void UIItemUpgradeBase::ClickSlot(const IconSlot& slot) const
{
    // The local copy keeps the item alive while the tap empties the slot.
    if (const Held<_ITEM_DATA> item = slot.itemData) interItemUpgrade()->OnClick_InventoryItem(item);
}

void UIItemUpgradeBase::OnClearTargetItem() { ClickSlot(*targetItem); }
void UIItemUpgradeBase::OnClearAddIItem() { ClickSlot(*addItem); }
void UIItemUpgradeBase::OnClearAddIItem2() { ClickSlot(*addItem2); }

// ---- Display

int32_t UIItemUpgradeBase::GetTotalExp() const { return target() ? target()->nExp + GetExpOfSacrifices() : 0; }

void UIItemUpgradeBase::SetTargetExp(const Held<_ITEM_DATA>& itemData)
{
    if (itemData) SetTargetExp(TableHelper::GetItemGradeExpSet(itemData->nItemID), itemData->nExp);
}

void UIItemUpgradeBase::SetAbilityPreview(const _ITEM_DATA& itemData, int32_t newGrade, int32_t newLevel,
                                          int32_t newEnchant)
{
    _ITEM_DATA newItem = itemData;
    // Replaces only the last digit: ID 1203 with new grade 4 gives 1203 + 4 - 3 = 1204.
    newItem.nItemID += newGrade - itemData.nItemID % 10; // the last digit is the grade
    newItem.nLevel = newLevel;
    newItem.nEnchant = newEnchant;
    SetAbilityPreview(itemData, newItem);
}

// ---- Request and result

UIItemUpgradeBase::Upgrade UIItemUpgradeBase::BeginUpgrade()
{
    // End of the map stands for no sacrifice or one without a count; both give 0 below.
    const auto count = sacrifice() ? dicSacrificeCount.find(sacrifice()->nSerial) : dicSacrificeCount.end();
    uiButton->setEnabled(false);
    // The button stays disabled until UpdateCondition runs again, through this callback or after
    // the reply.
    InterWait::Show(true, 10, {this, &UIItemUpgradeBase::UpdateCondition});
    return {.target = copyOf(target()),
            .sacrifice = copyOf(sacrifice()),
            .add = copyOf(addItem->itemData),
            .sacrificeCount = count == dicSacrificeCount.end() ? 0 : count->second,
            .isWorn =
                target() && (IsEquip(user(), target()->nSerial) || GetPetOfItem(user().PetData, target()->nSerial))};
}

/// Applies the reply to the inventory, even if the window has closed.
void UIItemUpgradeBase::EndUpgrade(const Ref<UIItemUpgradeBase>& tab, Upgrade upgrade, std::optional<Outcome> outcome)
{
    // The inventory comes first, because TakeNextTarget later looks up the item there by its
    // serial.
    if (outcome) {
        UpdateItemData(user(), outcome->changed);
        // Character data is requested only if the reply calls for it and the item was worn when
        // the upgrade began.
        outcome->asksForOwn &= upgrade.isWorn;
        if (outcome->asksForOwn) packets().Send_ReqPcInfo(GameData::Inst()->SequenceID);
    }
    if (!tab) return;
    // Without an outcome nothing has changed, so only the button is decided anew.
    if (!outcome) return tab->UpdateCondition();
    upgrade.created = std::make_shared<_ITEM_DATA>(outcome->created);
    tab->ShowUpgrade(upgrade, *outcome);
}

void UIItemUpgradeBase::PlayFx(const Upgrade& upgrade, Action done)
{
    interItemUpgrade()->uiItemUpgradeResult->OnOpen(upgrade.created, upgrade.target);
    done();
}

void UIItemUpgradeBase::ShowUpgrade(const Upgrade& upgrade, const Outcome& outcome)
{
    const auto window = interItemUpgrade();
    // Without a visible window the result is skipped, but the tab still moves on to its next
    // target.
    if (!window->IsActive()) return TakeNextTarget(outcome);
    if (!window->showFx) {
        window->uiItemUpgradeResult->OnOpen(upgrade.created, upgrade.target);
        return TakeNextTarget(outcome);
    }
    InterItemPower::bPin = true;
    targetItem->itemData = upgrade.target; // keeps the old state on screen during the animation
    UICommon::Show(targetItem, false);
    PlayFx(upgrade, [tab = Ref<UIItemUpgradeBase>(this), outcome] {
        // Released before the check of the tab, so the pin also ends if the tab has gone during
        // the animation.
        InterItemPower::bPin = false;
        if (!tab) return;
        UICommon::Show(tab->targetItem, true);
        tab->TakeNextTarget(outcome);
    });
}

void UIItemUpgradeBase::TakeNextTarget(const Outcome& outcome)
{
    const auto window = interItemUpgrade();
    if (!window->IsOpened() || !GameData::Get()) return; // the client may be shutting down
    // A serial of 0 clears the target. The `true` keeps an item that is upgraded again from being
    // deselected as if tapped twice.
    SetTargetItem(outcome.nextTarget != 0 ? FindTarget(outcome.nextTarget) : nullptr, true);
    window->UpdateUpgradeItem();
    // Updates once more later, because the character data requested in EndUpgrade arrives after
    // this point.
    if (outcome.asksForOwn) CallAfter(1, {window, &InterItemUpgrade::UpdateUpgradeItem}); // equipped items
}

void UIItemUpgradeBase::Renew()
{
    // Read before Clear() empties the target. Looking it up again by serial then gets the current
    // record.
    const int32_t serial = target() ? target()->nSerial : 0;
    Clear();
    TakeNextTarget({.nextTarget = serial});
}

Held<_ITEM_DATA> UIItemUpgradeBase::FindTarget(int32_t serial) const { return GetItemData(user(), serial); }
