/*
 * Combines a target with a material of the same material type and grade, both of at least level
 * 30. CheckCondition() sets the price and guards both the button and the actual request, because a
 * question to the player can come between them. The reply's three items go to the base class as
 * changed items, and no next target is named.
 */
#include "features/items/UIItemUpgradeCombine.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/items/InterItemUpgrade.h"
#include "features/items/ItemTexts.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeCombine)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeCombine)

constexpr int32_t leastLevel = 30;
} // namespace

bool UIItemUpgradeCombine::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = rowOf(itemData);
    return row && row->dwitemcombineid != 0 && itemData.nLevel >= leastLevel;
}

bool UIItemUpgradeCombine::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    // Without a target there is no row to compare with, so no material is accepted.
    const _TABLE_ITEM *const row = rowOf(itemData), *const wanted = targetRow();
    return row && wanted && itemData.nLevel >= leastLevel && row->dwmaterialType == wanted->dwmaterialType &&
           row->dwGrade == wanted->dwGrade;
}

bool UIItemUpgradeCombine::InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA& itemData, const _TABLE_ITEM&) const
{
    // The first test must stay in front: it fails without a target, when target() is null. The
    // inventory is stricter than the slot: for a target of level 35 it offers a material of level
    // 35 but not 40.
    return Condition_SacrificeItem(itemData) && itemData.nLevel == target()->nLevel;
}

bool UIItemUpgradeCombine::CheckCondition()
{
    const bool isComplete = target() && sacrifice();
    // The price comes from the material's row, and is 0 until both slots are filled.
    return SetPrice(isComplete ? sacrificeItem->tblItem->dwitemcombinegold : 0) && isComplete;
}

void UIItemUpgradeCombine::OnButton1()
{
    if (!CheckCondition()) return;
    // Works on a copy, so the real item keeps its level and experience. A material whose only
    // progress is its level is combined without a question.
    _ITEM_DATA material = *sacrifice();
    material.nLevel = 1; // the required level is no reason to ask
    material.nExp = 0;
    if (!IsImproved(material)) return Combine();
    MessageBox::Ask(
        StringMng::Format(Localization::text("InterItemUpgrade.CombineLoses"), ItemTexts::Improved(*sacrifice())),
        {this, &UIItemUpgradeCombine::Combine}, {}, NGType::ItemUpgrade);
}

void UIItemUpgradeCombine::Combine()
{
    if (!CheckCondition()) return;
    const auto listener = OnUpgraded([](const auto& reply) {
        // `asksForOwn` is set because the target may be equipped, and its abilities then change
        // with it.
        return Outcome{.created = reply.ComposeItemData,
                       .changed = {reply.ItemData, reply.MaterialItemData, reply.ComposeItemData},
                       .asksForOwn = true};
    });
    packets().Send_ReqItemCombine(listener, target()->nSerial, sacrifice()->nSerial);
}

void UIItemUpgradeCombine::PlayFx(const Upgrade& upgrade, Action done)
{
    interItemUpgrade()->fxItemCombine->OnOpen(upgrade.target, upgrade.sacrifice, upgrade.created, std::move(done));
}
