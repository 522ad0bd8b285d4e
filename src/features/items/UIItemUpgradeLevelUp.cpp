/*
 * Raises the level of equipment by feeding it other items for their experience. Choosing a target
 * loads its experience, and selected materials add to the total from which CheckCondition derives
 * the preview. OnButton1 sends the chosen serials, and its listener keeps the item as target until
 * it reaches its maximum level. Materials can be picked singly or by grade through the selector
 * panel, which calls back into this tab. IsMaterial is the point where a derived tab can accept
 * other item types.
 */
#include "features/items/UIItemUpgradeLevelUp.h"

#include "engine/LayoutBuilder.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/Items.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeLevelUp)

namespace
{
using enum eITEMTYPE;
using enum eMATERIALTYPE;

PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeLevelUp)
} // namespace

int32_t UIItemUpgradeLevelUp::MaxLevel() const
{
    // Before a target is set, the item the window was opened for is used instead. With neither,
    // the result is 0.
    const auto& item = target() ? target() : targetItemData;
    return item ? GetMaxLevel(*item) : 0;
}

bool UIItemUpgradeLevelUp::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData.nItemID);
    // The comparison is strict: with a maximum of 30, an item of level 29 is accepted and one of
    // level 30 is not.
    return row && row->dwItemType == ITEMTYPE_EQUIP && row->HasMaterial() && itemData.nLevel < GetMaxLevel(itemData);
}

bool UIItemUpgradeLevelUp::IsMaterial(const _TABLE_ITEM& row) const
{
    return row.dwItemType == ITEMTYPE_EQUIP || row.dwItemType == ITEMTYPE_MATERIAL;
}

bool UIItemUpgradeLevelUp::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData.nItemID);
    if (!row || !IsMaterial(*row)) return false;
    // At the maximum level no further material may be added, but equipment already chosen must
    // still pass so that it can be taken out again. Items of type ITEMTYPE_MATERIAL don't get this
    // exception.
    const bool isReleased = IsChosen(itemData) && row->dwItemType != ITEMTYPE_MATERIAL;
    return isReleased || !IsMaxLevel();
}

bool UIItemUpgradeLevelUp::InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA& itemData,
                                                         const _TABLE_ITEM& tblItem) const
{
    // Items that would give less than 1 experience are not offered, as consuming them would gain
    // nothing.
    if (!targetRow() || !IsMaterial(tblItem) || GetExpSacrifice(itemData, &tblItem) < 1) return false;
    const eMATERIALTYPE wanted = targetRow()->dwmaterialType;
    // Treats the enumerators from MATERIALTYPE_ID to MATERIALTYPE_EARRING as one range, so their
    // order in the enum matters. Targets in that range also take the general accessory material,
    // besides their own type.
    const bool isJewel = wanted >= MATERIALTYPE_ID && wanted <= MATERIALTYPE_EARRING;
    return tblItem.dwmaterialType == wanted || (isJewel && tblItem.dwmaterialType == MATERIALTYPE_ACCESSORY);
}

void UIItemUpgradeLevelUp::ChangeDoneTargetItem()
{
    SetTargetExp(target());
    const auto window = interItemUpgrade();
    // The player's current inventory filter is kept as long as it contains materials for the new
    // target.
    if (target() && !window->HasMaterials(window->uiInventory->GetFilterType())) window->ShowBagTab();
}

bool UIItemUpgradeLevelUp::CheckCondition()
{
    // Selection by grade depends on a target, so the button follows it on each check, before the
    // early return.
    uiButtonAutoSelect->setEnabled(static_cast<bool>(target()));
    if (!target()) {
        SetPrice(0);
        return false;
    }
    const _ITEM_DATA& item = *target();
    if (tweenExp)
        SetAbilityPreview(item, item.nItemID % 10, std::min(MaxLevel(), GetLevel(GetTotalExp())), item.nEnchant);
    return ShowNewLevel(item.nExp);
}

void UIItemUpgradeLevelUp::OnButton1()
{
    if (!CheckCondition()) return;
    const auto listener = OnUpgraded([](const auto& reply) {
        const _ITEM_DATA& item = reply.ItemData;
        // A next target of 0 means none. An item that can still gain levels stays selected, so
        // that the player can go on at once.
        Outcome outcome{.created = item, .nextTarget = item.nLevel < GetMaxLevel(item) ? item.nSerial : 0};
        outcome.changed.assign(reply.NeedItemData.begin(), reply.NeedItemData.end());
        outcome.changed.push_back(item);
        return outcome;
    });
    // The size matches maxSacrifice, which the constructor sets to 100. Change both together.
    packets().Send_ReqItemLevelUp(listener, target()->nSerial, Serials<100>());
}

void UIItemUpgradeLevelUp::PlayFx(const Upgrade& upgrade, Action done)
{
    interItemUpgrade()->fxItemLevelUp->OnOpen(upgrade.target, upgrade.sacrifice, upgrade.created, std::move(done),
                                              upgrade.sacrificeCount);
}

// ---- Selection by grade

void UIItemUpgradeLevelUp::OnButton2()
{
    const auto window = interItemUpgrade();
    const auto& selector = window->uiItemUpgradeSelector;
    // Replaces the action from an earlier opening, so the selection goes to the tab that opened
    // the panel. The flag is raised after AutoSelect, to have the inventory redraw the item states
    // with the new selection.
    selector->selectAction = {this, [=, this](int32_t grade, bool select, bool upgraded) {
                                  AutoSelect(*window->uiInventory, grade, select, upgraded);
                                  window->bUpdateInventoryItemState = true;
                              }};
    // The shared panel belongs to the window, so it is moved to this tab's position before it
    // opens.
    selector->object()->setPosition(object()->position());
    selector->OnOpen();
}

/// Resets the tab, and closes the panel for selecting materials by grade.
void UIItemUpgradeLevelUp::Clear()
{
    UIItemUpgradeBase::Clear();
    // The panel's action selects materials for this tab, so it must not stay open once the tab is
    // reset.
    interItemUpgrade()->uiItemUpgradeSelector->OnClose();
}
