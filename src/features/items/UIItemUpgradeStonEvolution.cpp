/*
 * Evolves an attribute stone into the stone of the next grade. The evolution row of that grade
 * gives both the level needed, which Condition_TargetItem() checks, and the price, which
 * CheckCondition() shows. OnButton1() repeats the check before it sends the request and turns the
 * reply into an Outcome.
 */
#include "features/items/UIItemUpgradeStonEvolution.h"

#include "engine/LayoutBuilder.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeStonEvolution)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeStonEvolution)

constexpr uint32_t highestGrade = 7;

// A stone of grade 3 uses the row of grade 4. Returns null without an item row.
const _TABLE_STONE_EVOLUTION* nextGradeOf(const _TABLE_ITEM* row)
{
    return row ? TableHelper::FindStoneEvolutionTable(static_cast<int32_t>(row->dwGrade) + 1) : nullptr;
}
} // namespace

bool UIItemUpgradeStonEvolution::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    auto& items = TableManager::instance()->mTableItem;
    const _TABLE_ITEM* const row = items.Find(itemData.nItemID);
    // The evolved stone has the next item ID, so a stone without a row at nItemID + 1 is rejected.
    if (!row || row->dwItemType != eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE || !items.Find(itemData.nItemID + 1))
        return false;
    const _TABLE_STONE_EVOLUTION* const next = nextGradeOf(row);
    return next && std::cmp_greater_equal(itemData.nLevel, next->dwlevel);
}

bool UIItemUpgradeStonEvolution::CheckCondition()
{
    const _TABLE_STONE_EVOLUTION* const next = nextGradeOf(targetRow());
    // Set before the return below, so that the price becomes 0 when there is no next grade.
    const bool canPay = SetPrice(next ? next->dwGold : 0);
    if (!next) return false;
    // Uses the last digit of the item ID plus one: an ID ending in 3 gives 4.
    SetAbilityPreview(*target(), target()->nItemID % 10 + 1, 1, 0);
    return canPay && targetRow()->dwGrade < highestGrade;
}

void UIItemUpgradeStonEvolution::OnButton1()
{
    if (!CheckCondition()) return;
    const auto listener = OnUpgraded([](const auto& reply) {
        return Outcome{.created = reply.EvolutionItemData, .changed = {reply.ItemData, reply.EvolutionItemData}};
    });
    packets().Send_ReqStoneEvolution(listener, target()->nSerial);
}

void UIItemUpgradeStonEvolution::PlayFx(const Upgrade& upgrade, Action done)
{
    interItemUpgrade()->fxItemStoneEvolution->OnOpen(upgrade.target, upgrade.created, std::move(done));
}
