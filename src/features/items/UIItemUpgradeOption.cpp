/*
 * Rerolls an item's random abilities for a price taken from a shop row. CheckCondition lists the
 * current abilities and tests the price. OnButton1 doesn't send anything itself but opens a price
 * question, whose confirmation sends the request. The item stays the target afterwards, so it can
 * be rerolled repeatedly.
 */
#include "features/items/UIItemUpgradeOption.h"

#include "engine/LayoutBuilder.h"
#include "features/items/InterItemUpgrade.h"
#include "features/shop/InterPriceMessage.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/Items.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeOption)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeOption)

constexpr uint32_t questionText = 96;

// This one row sets both the price and its type. Null if the table doesn't have it, which priceOf
// turns into 0 and OnButton1 into doing nothing.
const _TABLE_SHOP* newOptions() { return TableManager::instance()->mTableShop.Find(10006); }
int32_t priceOf(const _TABLE_SHOP* row) { return row ? static_cast<int32_t>(row->fPriceValue) : 0; }
} // namespace

bool UIItemUpgradeOption::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData.nItemID);
    return row && row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP && row->dwItem_Random_Ability_index != 0;
}

bool UIItemUpgradeOption::CheckCondition()
{
    // Cleared before anything else, so that no lines of the previous target remain when there is
    // none now or the new one has fewer abilities.
    for (const auto& line : optionName) line->Clear();
    const bool canPay = SetPrice(target() ? priceOf(newOptions()) : 0);
    if (!target()) return false;
    size_t shown = 0;
    GetRandomAbility(*target(), [&](int32_t ability, float value, float) {
        // Battle power is left out of the list. Abilities beyond the seven lines are dropped,
        // which keeps the index within the array.
        if (ability != +eABILITY::BATTLE_POWER && shown < optionName.size())
            optionName[shown++]->SetAbility(ability, value);
    });
    return canPay;
}

void UIItemUpgradeOption::OnButton1()
{
    const _TABLE_SHOP* const row = newOptions();
    // The row needs its own test: without it the price counts as 0, which CheckCondition alone
    // might accept.
    if (!CheckCondition() || !row) return;
    const auto question = NGUIManager::instance()->GetUI<InterPriceMessage>(NGType::PriceMessage, true);
    question->OnOpen(row->dwPriceType, static_cast<uint32_t>(priceOf(row)), TableHelper::GetString(questionText));
    question->onDone = {this, [this](int32_t) { Send_ReqItemRandomChange(); }};
}

void UIItemUpgradeOption::Send_ReqItemRandomChange()
{
    // The target can change while the question is open, so the check made before opening it
    // doesn't suffice here.
    if (!target()) return;
    const auto listener = OnUpgraded([](const auto& reply) {
        const _ITEM_DATA& item = reply.ItemData;
        // The reroll changes the item in place, so the same item is the result, the changed item
        // and the next target.
        return Outcome{.created = item, .changed = {item}, .nextTarget = item.nSerial, .asksForOwn = true};
    });
    packets().Send_ReqItemRandomChange(listener, target()->nSerial);
}

void UIItemUpgradeOption::PlayFx(const Upgrade& upgrade, Action done)
{
    interItemUpgrade()->fxItemStoneEvolution->OnOpen(upgrade.target, upgrade.created, std::move(done));
}
