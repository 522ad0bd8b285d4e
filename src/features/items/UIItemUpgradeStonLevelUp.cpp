/*
 * Raises the level of a stone that is either an item of its own or sits in a socket. A socketed
 * stone is handled as an item built from its parent, with parentData and parentStoneIndex telling
 * where it sits. ChangeTargetItemDataStone() must run before ChangeTargetItemData(), which then
 * targets the stone instead of the parent.
 */
#include "features/items/UIItemUpgradeStonLevelUp.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/Items.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeStonLevelUp)

namespace
{
PART("UI/Parts/ItemUpgradeTab.json", UIItemUpgradeStonLevelUp)
}

// ---- Stones in sockets: nSerial is the item's serial, negated, and nPropertyRate the socket

void UIItemUpgradeStonLevelUp::ChangeTargetItemDataStone(const Held<_ITEM_DATA>& itemData, int32_t stoneIndex)
{
    // The order matters: the socket is read only if there is an item and an index. Item ID 0 means
    // an empty socket.
    const bool isThere = itemData && stoneIndex != -1 && itemData->StoneData.at(stoneIndex).nItemID != 0;
    parentData = isThere ? itemData : nullptr;
    parentStoneIndex = isThere ? stoneIndex : -1;
}

void UIItemUpgradeStonLevelUp::ChangeTargetItemData(const Held<_ITEM_DATA>& itemData)
{
    // If a stone of item 50 is remembered, passing item 50 leads to FindTarget(-50). Another item
    // becomes the target itself.
    if (itemData && parentData && itemData->nSerial == parentData->nSerial) {
        targetItemData = FindTarget(-itemData->nSerial);
    } else {
        targetItemData = itemData;
        ChangeTargetItemDataStone(nullptr, -1);
    }
}

Held<_ITEM_DATA> UIItemUpgradeStonLevelUp::FindTarget(int32_t serial) const
{
    if (serial > 0) return UIItemUpgradeLevelUp::FindTarget(serial);
    // Builds a new object on each call, so changing the result does not change the stone in the
    // parent.
    return parentData ? std::make_shared<_ITEM_DATA>(GetStoneItem(*parentData, parentStoneIndex)) : nullptr;
}

// ---- Conditions

bool UIItemUpgradeStonLevelUp::Condition_TargetItem(const _ITEM_DATA& itemData) const
{
    return TableHelper::IsItemType(itemData.nItemID, eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE) &&
           itemData.nLevel < GetMaxLevel(itemData);
}

bool UIItemUpgradeStonLevelUp::IsMaterial(const _TABLE_ITEM& row) const
{
    return row.dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE;
}

// ---- Request

void UIItemUpgradeStonLevelUp::OnButton1()
{
    if (!CheckCondition()) return;
    const int32_t socket = target()->nSerial < 1 ? target()->nPropertyRate : -1;
    // The socket is captured by value, because the target may have changed when the reply arrives.
    const auto listener = OnUpgraded([socket](const auto& reply) {
        // For a socketed stone the reply holds the parent item, so the stone is read from its
        // socket again.
        const _ITEM_DATA stone = socket == -1 ? reply.ItemData : GetStoneItem(reply.ItemData, socket);
        Outcome outcome{.created = stone, .nextTarget = stone.nLevel < GetMaxLevel(stone) ? stone.nSerial : 0};
        outcome.changed.assign(reply.NeedItemData.begin(), reply.NeedItemData.end());
        outcome.changed.push_back(reply.ItemData);
        return outcome;
    });
    packets().Send_ReqStoneLevelUp(listener, std::abs(target()->nSerial), socket, Serials<100>());
}
