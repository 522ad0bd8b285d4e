// Equipment, and what becomes of the things in the bag.

#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/Answer.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"

using namespace server;

// Refuses the request if the item's ID has no table row, so callers can use the result without a
// check.
static const _TABLE_ITEM& rowOf(Player& player, const _ITEM_DATA& item)
{
    const _TABLE_ITEM* row = player.service.tables.mTableItem.Find(item.nItemID);
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    return *row;
}

// ---- Equipment

static bool fits(const _TABLE_ITEM& item, eEQUIPSLOT slot)
{
    // Rings and earrings have one type for two slots each, so they cannot follow the numeric rule
    // of the default case.
    switch (item.dwEquipItemType) {
    case eEQUIPTYPE::EQUIPTYPE_RING:
        return slot == eEQUIPSLOT::EQUIPSLOT_RING_1 || slot == eEQUIPSLOT::EQUIPSLOT_RING_2;
    case eEQUIPTYPE::EQUIPTYPE_EARRING:
        return slot == eEQUIPSLOT::EQUIPSLOT_EARRING_1 || slot == eEQUIPSLOT::EQUIPSLOT_EARRING_2;
    case eEQUIPTYPE::EQUIPTYPE_PREMIUM: return slot == eEQUIPSLOT::EQUIPSLOT_PREMIUM;
    // Types count from one where slots count from zero: slot 0 takes type 1, slot 4 takes type 5.
    default: return +item.dwEquipItemType == +slot + 1; // the others stand in the same order
    }
}

// Returns the place itself, not a copy: equipping and unequipping write the item's serial through
// it. The checks cover both indexes because they come straight from the client.
static int32_t& worn(Player& player, int32_t preset, eEQUIPSLOT slot)
{
    auto& decks = player.record.DeckData;
    if (preset < 0 || preset >= int32_t(decks.size()) || +slot < 0 || slot >= eEQUIPSLOT::TOTAL_EQUIPSLOT)
        throw Refusal{ErrorCode::ERROR_CONDITION};
    return decks[preset].nEquipItem[+slot];
}

ANSWER(_PACKET_REQUEST_ITEM_EQUIP, _PACKET_RESPONSE_ITEM_EQUIP)
{
    int32_t& place = worn(player, request.nEquipPreset, request.eEquipSlot);
    const _TABLE_ITEM& item = rowOf(player, player.item(request.nSerial));
    // A required class of 0 admits every class.
    const bool forClass = item.dwReqClass == 0 || static_cast<eCLASS>(item.dwReqClass) == player.record.eClass;
    if (!fits(item, request.eEquipSlot) || !forClass) throw Refusal{ErrorCode::ERROR_CONDITION};
    // Written only after all checks, so a refused request leaves the former item in place.
    place = request.nSerial;
    reply.nSerial = request.nSerial;
    reply.nEquipPreset = request.nEquipPreset;
    reply.eEquipSlot = request.eEquipSlot;
    player.changeLooks();
}

ANSWER(_PACKET_REQUEST_ITEM_UNEQUIP, _PACKET_RESPONSE_ITEM_UNEQUIP)
{
    int32_t& place = worn(player, request.nEquipPreset, request.eEquipSlot);
    // The client must name the item that is really in the slot, otherwise the slot stays as it is.
    if (place != request.nSerial) throw Refusal{ErrorCode::ERROR_OWN};
    place = 0;
    reply.nSerial = request.nSerial;
    reply.nEquipPreset = request.nEquipPreset;
    reply.eEquipSlot = request.eEquipSlot;
    player.changeLooks();
}

// ---- The bag

ANSWER(_PACKET_REQUEST_DRINK_POTION, _PACKET_RESPONSE_DRINK_POTION)
{
    _ITEM_DATA& potion = player.item(request.nPotionSerial);
    const _TABLE_ITEM& row = rowOf(player, potion);
    const bool health = row.dwItemType == eITEMTYPE::ITEMTYPE_POTION_HP;
    if (!player.isAlive() || (!health && row.dwItemType != eITEMTYPE::ITEMTYPE_POTION_MP))
        throw Refusal{ErrorCode::ERROR_CONDITION};
    int32_t& point = player.point(health ? ePOINT::HP : ePOINT::MP);
    const float most = player.record.fAbility[+(health ? eABILITY::HEALTH_POINT : eABILITY::MANA_POINT)];
    // The potion fills up to the maximum at most: 900 points and a potion of 200 with a maximum of
    // 1000 give 1000.
    point = std::min<int32_t>(point + row.dwItemTypevalue, static_cast<int32_t>(most));
    player.take(potion);
    reply.nPotionSerial = request.nPotionSerial;
    reply.nCount = potion.nCount;
    reply.nPoint = player.record.nPoint;
}

/// Only what strengthens the player is used like that.
ANSWER(_PACKET_REQUEST_ITEM_USE, _PACKET_RESPONSE_ITEM_USE)
{
    _ITEM_DATA& item = player.item(request.nItemSerial);
    const _TABLE_ITEM& row = rowOf(player, item);
    const auto aura = static_cast<int32_t>(row.dwItemTypevalue);
    const _TABLE_AURA* const effect = player.service.tables.mTableAura.Find(aura);
    if (row.dwItemType != eITEMTYPE::ITEMTYPE_GROUP_BUFF || !effect || request.nCount != 1)
        throw Refusal{ErrorCode::ERROR_CONDITION};
    // The reply gets its own copy before the item is taken, and the copy's count is lowered
    // separately. So it still describes the item, whatever take() leaves in the bag.
    reply.ItemData = item;
    player.take(item);
    --reply.ItemData.nCount;
    player.zone().addAura(player.sequence, aura, effect->dwShopbuffTime);
}

ANSWER(_PACKET_REQUEST_ITEM_SELL, _PACKET_RESPONSE_ITEM_SELL)
{
    // Selling takes two passes. The first checks all entries and adds up the price, the second
    // takes the items. A refusal in the first pass therefore leaves bag and gold untouched.
    int64_t gold = 0;
    for (size_t i = 0; i < request.nSerial.size(); ++i) {
        if (request.nSerial[i] == 0) continue;
        const _ITEM_DATA& item = player.item(request.nSerial[i]);
        const _TABLE_ITEM& row = rowOf(player, item);
        if (!row.dwCanStoreSell || request.nCount[i] < 1 || request.nCount[i] > item.nCount || item.nLock)
            throw Refusal{ErrorCode::ERROR_CONDITION};
        // Looks only at the entries before this one. Each entry is checked against the full count,
        // so 5 potions listed twice would otherwise be paid as 10.
        if (std::find(request.nSerial.begin(), request.nSerial.begin() + i, item.nSerial) !=
            request.nSerial.begin() + i)
            throw Refusal{ErrorCode::ERROR_CONDITION}; // the same thing twice
        // An item may be in any preset, not just the one in use. Selling it would leave its serial
        // behind in that deck.
        for (const _DECK_DATA& deck : player.record.DeckData)
            if (std::ranges::find(deck.nEquipItem, item.nSerial) != deck.nEquipItem.end())
                throw Refusal{ErrorCode::ERROR_CONDITION};
        gold += int64_t(row.dwSellPriceGold) * request.nCount[i];
    }
    for (size_t i = 0; i < request.nSerial.size(); ++i)
        if (request.nSerial[i] != 0) player.take(player.item(request.nSerial[i]), request.nCount[i]);
    // The sum is formed in 64 bits and capped, so a large sale cannot overflow the 32-bit gold.
    player.point(ePOINT::GOLD) = static_cast<int32_t>(std::min<int64_t>(player.point(ePOINT::GOLD) + gold, INT32_MAX));
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nSerial = request.nSerial;
    reply.nCount = request.nCount;
}

ANSWER(_PACKET_REQUEST_INVENTORY_SORT, _PACKET_RESPONSE_INVENTORY_SORT)
{
    // Filled places come first, ordered by item ID, and empty ones gather at the end. Without the
    // first test, an empty place with a low item ID would move to the front.
    player.record.ItemData.sort([](const _ITEM_DATA& a, const _ITEM_DATA& b) {
        const bool aIsThere = a.nSerial > 0, bIsThere = b.nSerial > 0;
        return aIsThere != bIsThere ? aIsThere : a.nItemID < b.nItemID;
    });
    reply.ItemData = player.record.ItemData;
}
