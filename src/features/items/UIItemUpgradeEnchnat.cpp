/*
 * Raises the enchantment of one item step by step. A new target loads `tblEnchant`, the row of its
 * next step, which decides the accepted materials, the price and the success rate. After a
 * successful reply, `lastEnchnat` keeps the materials just used and the same item is named as the
 * next target. ChangeDoneTargetItem() can then select those materials again for another attempt.
 */
#include "features/items/UIItemUpgradeEnchnat.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/items/EnchantRate.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeEnchnat)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeEnchnat)

constexpr int32_t lastStep = 40, always = 10000;
} // namespace

void UIItemUpgradeEnchnat::created()
{
    UIItemUpgradeBase::created();
    for (const auto& slot : {addItem, addItem2}) slot->needCount = 1;
}

// ---- Conditions

bool UIItemUpgradeEnchnat::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData.nItemID);
    const bool hasSteps = TableHelper::FindEnchantTable(row, 1); // stones cannot be enchanted
    // An item at 39 can still take its last step; one at 40 is refused.
    return hasSteps && row->dwCanUpgrade != 0 && itemData.nEnchant < lastStep;
}

bool UIItemUpgradeEnchnat::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    return tblEnchant && tblEnchant->IsSacrificeItem(itemData.nItemID);
}

bool UIItemUpgradeEnchnat::Condition_AddIItem(const _ITEM_DATA& itemData) const
{
    // An item that passes both kinds belongs to the second slot alone, so the two slots never
    // accept the same item.
    return tblEnchant && tblEnchant->IsDefenseItem(itemData.nItemID, 0) && !Condition_AddIItem2(itemData);
}

bool UIItemUpgradeEnchnat::Condition_AddIItem2(const _ITEM_DATA& itemData) const
{
    return tblEnchant && tblEnchant->IsDefenseItem(itemData.nItemID, 1);
}

bool UIItemUpgradeEnchnat::InventoryEnable_SacrificeItem(int32_t, const _ITEM_DATA& itemData, const _TABLE_ITEM&) const
{
    return Condition_SacrificeItem(itemData) || (tblEnchant && tblEnchant->IsDefenseItem(itemData.nItemID, 0));
}

// ---- Last used materials

void UIItemUpgradeEnchnat::ChangeDoneTargetItem()
{
    // A target at 6 loads the row of step 7. The pointer is null without a target or without a
    // further step, and the conditions then accept nothing.
    tblEnchant = targetRow() ? TableHelper::FindEnchantTable(targetRow(), target()->nEnchant + 1) : nullptr;
    if (!targetRow()) return;
    interItemUpgrade()->ShowBagTab(); // inventory tab with the materials
    // The remembered materials apply to one item only. Another target starts without them.
    if (lastEnchnat.target != target()->nSerial) lastEnchnat = {};
    SetComment(1, 0, tblEnchant ? "InterItemUpgrade.ChooseMaterial" : "InterItemUpgrade.LastStep");
    // ChooseSacrifice() reads `tblEnchant` without a test, so this return must come before it.
    if (!tblEnchant) return;
    ChooseSacrifice();
    const auto find = [](const Material& used) -> Held<_ITEM_DATA> {
        // A zero means that the slot was empty last time. Otherwise the same stack is preferred,
        // and if it is gone, another item with the same id.
        if (used.serial == 0 || used.id == 0) return nullptr;
        const auto same = GetItemData(user(), used.serial);
        return same ? same : GetItemData_ItemID(user(), used.id, 1);
    };
    // The new step may accept other materials than the last one, so the remembered item is tested
    // again.
    if (const auto item = find(lastEnchnat.protection); item && Condition_AddIItem(*item)) SetAddItem(item);
    if (const auto item = find(lastEnchnat.lucky); item && Condition_AddIItem2(*item)) SetAddItem2(item);
}

/// Selects a stack of material that is sufficient for the next enchantment step. Prefers the material in `lastEnchnat`, then
/// the lowest item id.
void UIItemUpgradeEnchnat::ChooseSacrifice()
{
    const Material& last = lastEnchnat.sacrifice;
    const auto preference = [&](const _ITEM_DATA& item) {
        // The lowest value wins. If the last stack of id 205 is used up, another stack of 205 gets
        // -1 and beats a stack of id 201. This relies on item ids not being negative.
        return item.nSerial == last.serial ? -2 : item.nItemID == last.id ? -1 : item.nItemID;
    };
    Held<_ITEM_DATA> best;
    GetItemData(user(), [&](const Held<_ITEM_DATA>& item) {
        if (item->nLock == 1 || !tblEnchant->IsSacrificeItem(item->nItemID, item->nCount)) return;
        // The strict comparison keeps the first stack found among equals.
        if (!best || preference(*item) < preference(*best)) best = item;
    });
    if (!best) return;
    SetSacrificeItem(best, false, false);
    interItemUpgrade()->uiInventory->resetPosition = best->nSerial;
}

// ---- Success rate

int32_t UIItemUpgradeEnchnat::GetAuraEnchanteRate() { return AuraEnchantRate(); }

int32_t UIItemUpgradeEnchnat::GetRate() const
{
    const _TABLE_ENCHANT& row = *tblEnchant;
    // The leading 0 lets the grade serve as the index: grade 3 reads `dwprobabilityb`. A grade
    // past the end adds nothing. The caller must make sure that `tblEnchant` is set.
    const std::array byGrade{0,
                             row.dwprobabilityd,
                             row.dwprobabilityc,
                             row.dwprobabilityb,
                             row.dwprobabilitya,
                             row.dwprobabilitys,
                             row.dwprobabilitysr,
                             row.dwprobabilityur};
    const uint32_t grade = targetRow() ? targetRow()->dwGrade : 0;
    int32_t rate = GetAuraEnchanteRate() + (grade < byGrade.size() ? byGrade[grade] : 0);
    for (const auto& slot : {sacrificeItem, addItem, addItem2})
        if (slot && slot->tblItem) rate += static_cast<int32_t>(slot->tblItem->dwItem_Ability_index);
    return rate;
}

bool UIItemUpgradeEnchnat::CheckCondition()
{
    const int32_t rate = target() && tblEnchant ? GetRate() : 0;
    // The rate and price are set before the first return, so both fall back to 0 when the target
    // is cleared.
    SetComment(LastStep(), 0, EnchantRateText(rate));
    const bool canPay = SetPrice(target() && tblEnchant ? tblEnchant->dwgold : 0);
    if (!target() || !tblEnchant) return false;
    // The cast keeps the subtraction signed, so that the result can stop at 0. With a loss of 3,
    // an item at 7 falls to 4 and one at 2 falls to 0.
    const int32_t failed = std::max(0, target()->nEnchant - static_cast<int32_t>(tblEnchant->dwdown_1));
    SetComment(LastStep(), 1, StringMng::Format(Localization::text("InterItemUpgrade.IfItFails"), failed));
    // The warning is hidden if success is certain or the first additional slot is filled.
    SetCommentActive(LastStep(), 1, rate < always && !addItem->itemData);
    if (!sacrifice()) return false;
    const int32_t needed = tblEnchant->GetNeedQuantity(sacrifice()->nItemID);
    sacrificeItem->SetNeedCount(needed);
    // A needed quantity of 0 means that this step has no use for the material, so the request is
    // blocked.
    return canPay && needed != 0 && target()->nEnchant < lastStep;
}

// ---- Request

void UIItemUpgradeEnchnat::OnButton1()
{
    if (!CheckCondition()) return;
    const auto materialOf = [](const Opt<IconSlot>& slot) {
        const Held<_ITEM_DATA>& item = slot->itemData;
        return item ? Material{item->nSerial, item->nItemID} : Material();
    };
    // Serials and ids are noted before the request, because the reply can use up the stacks. An
    // empty slot is sent as serial 0.
    const Enchantment used{target()->nSerial, materialOf(sacrificeItem), materialOf(addItem), materialOf(addItem2)};
    const auto listener = OnUpgraded([tab = Ref<UIItemUpgradeEnchnat>(this), used](const auto& reply) {
        // This runs before EndUpgrade(), so the materials are already stored when the next target
        // is taken. A refused request leaves the earlier ones in place.
        if (tab) tab->lastEnchnat = used;
        return Outcome{.created = reply.ItemData,
                       .changed = {reply.ItemData, reply.NeedItemData, reply.DefenseItemData, reply.LuckyItemData},
                       .nextTarget = reply.ItemData.nSerial};
    });
    packets().Send_ReqItemEnchnat(listener, used.target, used.sacrifice.serial, used.protection.serial,
                                  used.lucky.serial);
}

void UIItemUpgradeEnchnat::PlayFx(const Upgrade& upgrade, Action done)
{
    // Shows the copies made before the request, since the items themselves may have changed by
    // now.
    interItemUpgrade()->fxItemEnchant->OnOpen(upgrade.target, upgrade.sacrifice, upgrade.add, upgrade.created,
                                              std::move(done));
}
