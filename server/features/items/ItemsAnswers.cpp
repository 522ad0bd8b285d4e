// Items in the inventory: potions, sale, lock, storage, stones.

#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Items.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/player/PublicRecord.h"
#include "server/world/Zone.h"
#include "tables/rows/ItemRows.h"

using namespace server;

// ---- Inventory

ANSWER(_PACKET_REQUEST_DRINK_POTION, _PACKET_RESPONSE_DRINK_POTION)
{
    _ITEM_DATA& potion = player.item(request.nPotionSerial);
    const _TABLE_ITEM& row = player.rowOf(potion);
    const bool health = row.dwItemType == eITEMTYPE::ITEMTYPE_POTION_HP;
    // Anything that is not a health potion must be a mana potion, so `health` alone can select the
    // points and their maximum below.
    demand(health || row.dwItemType == eITEMTYPE::ITEMTYPE_POTION_MP);
    if (!player.isAlive()) throw Refusal{0}; // clients show the reason
    // Cooldown. Lag compensation: half of the time is enough after a delayed packet.
    if (!player.potionLimiters[row.dwItemType].allow(row.dwitemcooltime, 1)) throw Refusal{0};
    int32_t& point = player.point(health ? ePOINT::HP : ePOINT::MP);
    const float most = player.record.fAbility[+(health ? eABILITY::HEALTH_POINT : eABILITY::MANA_POINT)];
    // Healing stops at the maximum: with 950 of 1000 points, a potion of 100 gives 1000.
    point = std::min<int32_t>(point + row.dwItemTypevalue, static_cast<int32_t>(most));
    player.take(potion);
    reply.nPotionSerial = request.nPotionSerial;
    // Read after take(), so the client gets the number of potions that are left.
    reply.nCount = potion.nCount;
    reply.nPoint = player.record.nPoint;
    player.zone().send(
        _PACKET_BROADCAST_CREATURE_HEAL{.nCreatureID = player.sequence, .nPoint = pointsForOthers(player)}, &player);
    Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_DRINK_POTION, 0);
}

ANSWER(_PACKET_REQUEST_ITEM_SELL, _PACKET_RESPONSE_ITEM_SELL)
{
    // The sale takes two passes: the first checks every entry and adds up the price, the second
    // takes the items. A refusal at any entry thus leaves the inventory and the gold untouched.
    // The sum has 64 bits, as 2,000 items at 2,000,000 gold already exceed an int32_t.
    int64_t gold = 0;
    for (size_t i = 0; i < request.nSerial.size(); ++i) {
        if (request.nSerial[i] == 0) continue;
        const _ITEM_DATA& item = player.item(request.nSerial[i]);
        const _TABLE_ITEM& row = player.rowOf(item);
        if (request.nCount[i] > item.nCount)
            throw Refusal{ErrorCode::ERROR_INVALID_ITEM_COUNT}; // some were used meanwhile
        if (!row.dwCanStoreSell || request.nCount[i] < 1 || item.nLock) throw Refusal{ErrorCode::ERROR_CONDITION};
        // Searches the entries before this one: for serials 7, 9, 7 the third is refused. Each
        // entry is compared with the full stack, so without this test a stack of 10 listed twice
        // would pass as 20 sold items.
        if (std::find(request.nSerial.begin(), request.nSerial.begin() + i, item.nSerial) !=
            request.nSerial.begin() + i)
            throw Refusal{ErrorCode::ERROR_CONDITION}; // duplicate serial
        if (IsWorn(player.record, item.nSerial)) throw Refusal{ErrorCode::ERROR_CONDITION};
        gold += int64_t(row.dwSellPriceGold) * request.nCount[i];
    }
    for (size_t i = 0; i < request.nSerial.size(); ++i)
        if (request.nSerial[i] != 0) player.take(player.item(request.nSerial[i]), request.nCount[i], "sold");
    // Gold is capped at INT32_MAX, and the part of the price above it is lost.
    player.point(ePOINT::GOLD) = static_cast<int32_t>(std::min<int64_t>(player.point(ePOINT::GOLD) + gold, INT32_MAX));
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nSerial = request.nSerial;
    reply.nCount = request.nCount;
}

ANSWER(_PACKET_REQUEST_INVENTORY_SORT, _PACKET_RESPONSE_INVENTORY_SORT)
{
    player.record.ItemData.sort([](const _ITEM_DATA& a, const _ITEM_DATA& b) {
        // Empty slots have the serial 0 and go to the end; the rest is ordered by item id.
        const bool aIsThere = a.nSerial > 0, bIsThere = b.nSerial > 0;
        return aIsThere != bIsThere ? aIsThere : a.nItemID < b.nItemID;
    });
    reply.ItemData = player.record.ItemData;
}

ANSWER(_PACKET_REQUEST_ITEM_LOCK_CHANGE, _PACKET_RESPONSE_ITEM_LOCK_CHANGE)
{
    _ITEM_DATA& item = player.item(request.nSerial);
    // A locked item cannot be sold, moved to or from the storage, put into a socket as a stone or
    // used as material.
    item.nLock = request.nLock != 0;
    reply.ItemData = item;
}

// ---- Storage. Part of a stack becomes a stack of its own, unless another one has room for it.

static void move(Player& player, ItemSlots& from, ItemSlots& to, int32_t place, int32_t serial, int32_t count)
{
    // The target list decides which error the client gets when there is no room.
    const int32_t isFull =
        &to == &player.record.ItemData ? ErrorCode::ERROR_FULL_INVENTORY : ErrorCode::ERROR_FULL_STORAGE;
    const int32_t found = GetItemDataIndex(from, serial);
    if (found == -1) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    _ITEM_DATA& item = from[static_cast<size_t>(found)];
    const _TABLE_ITEM& row = player.rowOf(item);
    if (count > item.nCount) throw Refusal{ErrorCode::ERROR_INVALID_ITEM_COUNT}; // some were used meanwhile
    if (count < 1 || item.nLock || IsWorn(player.record, serial)) throw Refusal{ErrorCode::ERROR_CONDITION};
    const auto hasRoom = [&](const _ITEM_DATA& other) {
        // One stack has to take all the pieces. With a limit of 100, a stack of 95 does not accept
        // 10 more; they go to an empty slot instead of being split. Items with a limit of 1 are
        // never merged.
        return other.nSerial > 0 && other.nItemID == item.nItemID && row.dwMaxOverlapCount > 1 &&
               int64_t(other.nCount) + count <= int64_t(row.dwMaxOverlapCount);
    };
    const auto stack = std::ranges::find_if(to, hasRoom);
    if (stack != to.end()) {
        (*stack).nCount += count;
    } else {
        if (place == -1) throw Refusal{isFull};
        // Copies the whole item first, so level, sockets and expiry go with it, and then corrects
        // the count.
        _ITEM_DATA& moved = to[static_cast<size_t>(place)] = item;
        moved.nCount = count;
        if (row.dwItemType == eITEMTYPE::ITEMTYPE_GIBO_STONE)
            moved.nPropertyRate = EchoStone::off; // another one may be on when it returns
        // A whole stack keeps its serial. If 10 of 30 are moved, the remaining 20 keep it and the
        // 10 need a new one, since serials identify items.
        if (count < item.nCount) moved.nSerial = ++player.record.nSerial;
    }
    // Comes last, because the lines above still need the item's original count and data.
    player.take(item, count, "");
}

ANSWER(_PACKET_REQUEST_ITEM_STORAGE_SLOT_IN, _PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN)
{
    _USER_DATA& record = player.record;
    move(player, record.ItemData, record.StorageData, EmptyStorageSlot(record), request.nSerial, request.nCount);
    reply.ItemData = record.ItemData;
    reply.StorageData = record.StorageData;
}

ANSWER(_PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT, _PACKET_RESPONSE_ITEM_STORAGE_SLOT_OUT)
{
    _USER_DATA& record = player.record;
    move(player, record.StorageData, record.ItemData, EmptyInvenSlot(record), request.nSerial, request.nCount);
    reply.ItemData = record.ItemData;
    reply.StorageData = record.StorageData;
}

// ---- Stones in sockets

static _STONE_DATA& socketOf(Player& player, _ITEM_DATA& item, int32_t socket)
{
    // Both limits apply: the sockets that the item's row allows, and the size of the array. An
    // item with dwSlot = 2 accepts sockets 0 and 1.
    if (socket < 0 ||
        std::cmp_greater_equal(socket, std::min<size_t>(player.rowOf(item).dwSlot, item.StoneData.size())))
        throw Refusal{ErrorCode::ERROR_CONDITION};
    return item.StoneData[static_cast<size_t>(socket)];
}

/// Puts a stone into a socket, and destroys the previous one.
ANSWER(_PACKET_REQUEST_STONE_SLOT_IN, _PACKET_RESPONSE_STONE_SLOT_IN)
{
    _ITEM_DATA& item = player.item(request.nItemSerial);
    _ITEM_DATA& stone = player.item(request.nStoneSerial);
    _STONE_DATA& socket = socketOf(player, item, request.nSlot);
    const _TABLE_ITEM& kind = player.rowOf(stone);
    const bool isCostume = player.rowOf(item).dwItemType == eITEMTYPE::ITEMTYPE_COSTUME;
    const auto wanted = isCostume ? eITEMTYPE::ITEMTYPE_COSTUME_STONE : eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE;
    // For costumes, socket 0 takes only permanent stones and the other sockets only stones with a
    // period. Other items take an attribute stone in any socket.
    const bool fits = !isCostume || (request.nSlot == 0) == (kind.dwItemPeriod == 0);
    if (kind.dwItemType != wanted || !fits || stone.nLock) throw Refusal{ErrorCode::ERROR_CONDITION};
    // Overwrites the whole entry, which also clears the expiry date of the previous stone. A
    // permanent stone would otherwise inherit it.
    socket = {.nItemID = stone.nItemID, .nLevel = stone.nLevel, .nExp = stone.nExp};
    // The period of a stone starts when it is first put into a socket, not when it is obtained. A
    // period of 1440 minutes ends one day from now; a stone that already has a date keeps it.
    if (stone.dtExpireTime.nDate)
        socket.dtExpireTime = stone.dtExpireTime; // started in another socket
    else if (kind.dwItemPeriod)
        SetDateTime(socket.dtExpireTime, player.service.now() + TimeSpan::minutes(kind.dwItemPeriod));
    reply.ItemData = item;
    // Copied before take(), because the slot may be emptied with the last stone. The count is
    // therefore lowered by hand in the copy.
    reply.StoneData = stone;
    --reply.StoneData.nCount;
    player.take(stone);
    if (IsWorn(player.record, item.nSerial)) player.broadcastUpdate();
}

ANSWER(_PACKET_REQUEST_STONE_SLOT_OUT, _PACKET_RESPONSE_STONE_SLOT_OUT)
{
    constexpr int32_t fee = 10003; // shop id
    _ITEM_DATA& item = player.item(request.nItemSerial);
    _STONE_DATA& socket = socketOf(player, item, request.nStoneSlot);
    if (socket.nItemID == 0) throw Refusal{ErrorCode::ERROR_CONDITION};
    // Checked before the payment, so that the fee is not taken when the stone has no place to go.
    if (EmptyInvenSlot(player.record) == -1) throw Refusal{ErrorCode::ERROR_MAX_INVENTORY};
    player.payFor(fee);
    _ITEM_DATA& stone = player.give(socket.nItemID);
    // give() only gets the item id, so the progress and the date are carried over here. With its
    // date kept, a stone does not start a new period in the next socket.
    stone.nLevel = socket.nLevel;
    stone.nExp = socket.nExp;
    stone.dtExpireTime = socket.dtExpireTime;
    // `socket` refers to the entry inside the item, so it may be cleared only after its values are
    // copied, and before the item is copied to the reply.
    socket = {};
    reply.ItemData = item;
    reply.StoneData = stone;
    if (IsWorn(player.record, item.nSerial)) player.broadcastUpdate();
}
