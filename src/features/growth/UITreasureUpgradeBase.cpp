/*
 * Holds the steps shared by the pages that consume materials. Opening clears the page, sets the
 * inventory filter, and then calls the derived page's ShowTarget before UpdateCondition, so that
 * the condition is evaluated with the target in place. Derived pages decide through IsMaterial
 * what they accept.
 */
#include "features/growth/UITreasureUpgradeBase.h"

#include "engine/LayoutBuilder.h"
#include "features/growth/InterTreasure.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

Ref<UITreasureUpgrade> UITreasureUpgradeBase::upgrade() const
{
    const auto window = baseNGUI.as<InterTreasure>();
    return window ? window->uiTreasureUpgrade : nullptr;
}

Held<_GIBO_DATA> UITreasureUpgradeBase::treasure() const { return upgrade()->giboData(); }

void UITreasureUpgradeBase::Opening()
{
    Clear();
    if (!treasure()) return;
    // Comes before ShowTarget, which may set a different step, as the enchant page does when no
    // step is left.
    SetSlotStep(LastStep() - 1);
    const auto& bag = upgrade()->uiInventory;
    bag->UpdateCondition(
        [this](const Ref<IconSlot>& slot) { return !slot->tblItem || !IsMaterial(*slot->itemData, *slot->tblItem); },
        [this](const Ref<IconSlot>& slot) { return IsChosen(*slot->itemData); }, {}, bagTab);
    ShowTarget();
    UpdateCondition();
}

void UITreasureUpgradeBase::Closing()
{
    if (const auto host = upgrade(); host && host->uiInventory) host->uiInventory->UpdateCondition({});
}

/// Whether the page accepts an item as material. Once the highest level is reached, accepts only items that are already
/// selected, so that a tap can deselect them.
bool UITreasureUpgradeBase::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData.nItemID);
    return row && IsMaterial(itemData, *row) && (IsChosen(itemData) || !IsMaxLevel());
}

// Goes through the host, which calls back into the current page and schedules the inventory
// update.
void UITreasureUpgradeBase::RemoveItem(const Held<_ITEM_DATA>& itemData) { upgrade()->RemoveItem(itemData); }
