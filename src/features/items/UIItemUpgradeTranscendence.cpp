/*
 * Raises the transcendence step of equipment by using up one other item. Target and sacrifice must
 * share a transcendence group. CheckCondition() updates the price and the comments, and
 * OnButton1() sends the two serials only if it succeeds. The reply becomes an Outcome that can
 * propose the same item for the next step.
 */
#include "features/items/UIItemUpgradeTranscendence.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/items/InterItemUpgrade.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeTranscendence)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeTranscendence)

constexpr int32_t lastStep = 5;
constexpr uint32_t highestLevelText = 168;
} // namespace

bool UIItemUpgradeTranscendence::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    constexpr uint32_t leastGrade = 6;
    const _TABLE_ITEM* const row = rowOf(itemData);
    // Accepts equipment of grade 6 or higher at steps below 5, so an item at step 4 can be raised
    // once more.
    return row && row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP && row->dwGrade >= leastGrade &&
           itemData.nTranscend < lastStep;
}

bool UIItemUpgradeTranscendence::Condition_SacrificeItem(const _ITEM_DATA& itemData) const
{
    const _TABLE_ITEM* const row = rowOf(itemData);
    // Group 0 means no group. Without this test, two items of group 0 would match each other.
    return row && targetRow() && row->dwtranscendenceGroup != 0 &&
           row->dwtranscendenceGroup == targetRow()->dwtranscendenceGroup;
}

bool UIItemUpgradeTranscendence::CheckCondition()
{
    // The price is in the row of the step to be reached: an item at step 2 uses row 3.
    const _TABLE_TRANSCENDENCE* const next =
        target() ? TableManager::instance()->mTableTranscendence.Find(target()->nTranscend + 1) : nullptr;
    const bool canPay = SetPrice(next ? next->dwgold : 0);
    // Comes after SetPrice(), so that the price is up to date even while an item is still lacking.
    if (!target() || !sacrifice()) return false;
    const int32_t highest = targetItem->GetMaxLevel();
    // Writes the maximum level before and after, for example 60 and 60 + 2 * 1 = 62.
    for (const int32_t step : {0, 1})
        SetComment(LastStep(), static_cast<size_t>(step),
                   StringMng::Format("{0} {1}", TableHelper::GetString(highestLevelText), highest + 2 * step));
    return canPay;
}

void UIItemUpgradeTranscendence::OnButton1()
{
    if (!CheckCondition()) return;
    const auto listener = OnUpgraded([](const auto& reply) {
        // An item that has just reached step 5 gets nextTarget 0, so it is not proposed again.
        const _ITEM_DATA& item = reply.ItemData;
        return Outcome{.created = item,
                       .changed = {item, reply.NeedItemData},
                       .nextTarget = item.nTranscend < lastStep ? item.nSerial : 0};
    });
    packets().Send_ReqItemTranscend(listener, target()->nSerial, sacrifice()->nSerial);
}

void UIItemUpgradeTranscendence::PlayFx(const Upgrade& upgrade, Action done)
{
    interItemUpgrade()->fxItemLevelUp->OnOpen(upgrade.target, upgrade.sacrifice, upgrade.created, std::move(done), 1);
}
