/*
 * Runs the page that feeds stones to a socketed stone to raise its level. The socket page sets
 * selectStoneSlot before it opens this page; ShowTarget then loads that stone into targetItem, and
 * CheckCondition previews the level it would reach with the selected materials. OnButton1 sends
 * the request, and OnButton2 selects materials by grade.
 */
#include "features/growth/UITreasure4StoneUpgradeLevelUp.h"

#include "engine/LayoutBuilder.h"
#include "features/growth/UITreasureUpgrade.h"
#include "net/protocol/packets/Treasures.h"
#include "packets/PacketManager.h"
#include "player/Items.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"

LAYOUT_COMPILED_HERE(UITreasure4StoneUpgradeLevelUp)

namespace
{
PART("UI/Parts/TreasureUpgradePage.json", UITreasure4StoneUpgradeLevelUp)

constexpr int32_t stones = 3;
} // namespace

// The limit has to agree with Serials<100>() in OnButton1, which passes the selected materials to
// the request.
UITreasure4StoneUpgradeLevelUp::UITreasure4StoneUpgradeLevelUp() : UITreasureUpgradeBase(stones) { maxSacrifice = 100; }

bool UITreasure4StoneUpgradeLevelUp::IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const
{
    return row.dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE && GetExpSacrifice(itemData, &row) > 0;
}

void UITreasure4StoneUpgradeLevelUp::Clear()
{
    targetItem->Clear();
    UITreasureUpgradeBase::Clear();
    // upgrade() returns null when there is no treasure window, so the host is tested first.
    if (const auto host = upgrade(); host && host->uiItemUpgradeSelector) host->uiItemUpgradeSelector->OnClose();
}

void UITreasure4StoneUpgradeLevelUp::ShowTarget()
{
    // Without a socket, targetItem stays empty, and CheckCondition then returns false.
    if (selectStoneSlot == -1) return;
    const auto stone = std::make_shared<_ITEM_DATA>(GetStoneItem(*treasure(), selectStoneSlot));
    targetItem->SetItemIcon(stone);
    SetTargetExp(TableHelper::GetItemGradeExpSet(stone->nItemID), stone->nExp);
}

int32_t UITreasure4StoneUpgradeLevelUp::GetTotalExp() const
{
    // A stone with 500 experience and materials worth 300 give 800.
    return targetItem->itemData ? targetItem->itemData->nExp + GetExpOfSacrifices() : 0;
}

bool UITreasure4StoneUpgradeLevelUp::CheckCondition()
{
    const Held<_ITEM_DATA>& stone = targetItem->itemData;
    buttonAutoSelect->setEnabled(static_cast<bool>(stone));
    if (!stone) return false;
    // Only this copy gets the new level, capped at MaxLevel(): a computed level of 12 would be
    // previewed as 10. The stone in the slot stays unchanged.
    _ITEM_DATA raised = *stone;
    raised.nLevel = std::min(MaxLevel(), GetLevel(GetTotalExp()));
    SetAbilityPreview(*stone, raised);
    return ShowNewLevel(stone->nExp);
}

void UITreasure4StoneUpgradeLevelUp::OnButton1()
{
    if (!CheckCondition()) return;
    packets().Send_ReqGiboStoneLevelUp(upgrade()->OnChanged(&_PACKET_RESPONSE_GIBO_STONE_LEVEL_UP::NeedItemData, true),
                                       treasure()->nID, selectStoneSlot, Serials<100>());
}

void UITreasure4StoneUpgradeLevelUp::OnButton2()
{
    const auto& selector = upgrade()->uiItemUpgradeSelector;
    // The selector belongs to the host page, so its action is set each time it is opened from
    // here.
    selector->selectAction = {this, [this](int32_t grade, bool select, bool upgraded) {
                                  AutoSelect(*upgrade()->uiInventory, grade, select, upgraded);
                                  upgrade()->bUpdateInventoryItemState = true;
                              }};
    selector->object()->setPosition(object()->position());
    selector->OnOpen();
}
