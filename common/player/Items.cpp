/*
 * Treats item records as plain values: checks them, drops what has expired, builds comparison
 * keys, turns stones and reward currencies into item records, and formats them for the log.
 * Functions that take an item by value change their own copy, so the caller's record stays as it
 * was. Expiry passes from isOver through WithLastingStones to AsItCounts, and stones of items and
 * treasures alike go through ToItemData. Both GetItemData overloads share currenciesOf, but differ
 * in how many currencies and which items they accept.
 */
#include "player/Items.h"

#include "core/StringMng.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/RecordTables.h"
#include "tables/rows/ItemRows.h"

#include <cstring>
#include <type_traits>

void CheckValid(_ITEM_DATA& item)
{
    if (!IsValid(item)) item = {};
}

void Set(_ITEM_DATA& item, int32_t itemID, int32_t count)
{
    // Clearing first resets the fields that are not set below, such as stones and expiry, so a
    // reused record keeps nothing of its former item.
    item = {};
    // IsValid requires a serial above 0, so CheckValid would clear a record that was filled here.
    item.nSerial = -1;
    item.nItemID = itemID;
    item.nCount = count;
    item.nLevel = 1;
}

bool Equals2(const _ITEM_DATA& a, const _ITEM_DATA& b)
{
    // memcmp also compares padding bytes. The assertion stops the build if the record ever gets
    // padding or a floating-point field, where equal values may differ in their bytes.
    static_assert(std::has_unique_object_representations_v<_ITEM_DATA>);
    return std::memcmp(&a, &b, sizeof a) == 0;
}

// A date of 0 means that there is no expiry. The end itself no longer counts: at exactly `end`,
// the item is over.
static bool isOver(const _DATETIME& end, DateTime now) { return end.nDate != 0 && GetDateTime(end) <= now; }

_ITEM_DATA WithLastingStones(_ITEM_DATA item, DateTime now)
{
    // Expired stones are cleared in place, so the other stones keep their socket index.
    for (_STONE_DATA& stone : item.StoneData)
        if (isOver(stone.dtExpireTime, now)) stone = {};
    return item;
}

_ITEM_DATA AsItCounts(_ITEM_DATA item, DateTime now)
{
    return isOver(item.dtExpireTime, now) ? _ITEM_DATA() : WithLastingStones(item, now);
}

ItemKey ToKey(const _ITEM_DATA& item)
{
    const auto& random = item.nRandomAbility;
    const auto& stones = item.StoneData;
    // 5 values of the item, 5 random options and 4 x 2 values of the stones make 18. With fewer
    // values, the rest of the key would silently be 0. Count, experience, lock and expiry are left
    // out, so items that differ only there have equal keys.
    return {item.nSerial,      item.nItemID,      item.nLevel,       item.nEnchant,    item.nPropertyLevel,
            random[0],         random[1],         random[2],         random[3],        random[4],
            stones[0].nItemID, stones[0].nLevel,  stones[1].nItemID, stones[1].nLevel, stones[2].nItemID,
            stones[2].nLevel,  stones[3].nItemID, stones[3].nLevel};
}

// ---- Stones

bool IsEmpty(std::span<const _STONE_DATA> stones)
{
    return std::ranges::all_of(stones, [](const _STONE_DATA& stone) { return stone.nItemID == 0; });
}

_ITEM_DATA GetStoneItem(const _ITEM_DATA& item, int32_t socket)
{
    return ToItemData(item.StoneData.at(socket), item.nSerial, socket);
}

_ITEM_DATA GetStoneItem(const _GIBO_DATA& treasure, int32_t socket)
{
    // The treasure's nID takes the place of a serial, so the result does not tell whether its
    // owner is an item or a treasure.
    return ToItemData(treasure.StoneData.at(socket), treasure.nID, socket);
}

_ITEM_DATA ToItemData(const _STONE_DATA& stone, int32_t ownerSerial, int32_t socket)
{
    _ITEM_DATA item;
    // ownerSerial should be positive, so that its negation marks a stone: the stone in socket 2 of
    // item 500 gets serial -500 and nPropertyRate 2.
    if (ownerSerial == 0 || stone.nItemID == 0) return item;
    item.nSerial = -ownerSerial;
    item.nItemID = stone.nItemID;
    item.nCount = 1;
    item.nExp = stone.nExp;
    item.nLevel = stone.nLevel;
    // This overwrites the meaning that EchoStone gives the field: EchoStone::gathers would take
    // socket 2 for "on".
    item.nPropertyRate = socket;
    item.dtExpireTime = stone.dtExpireTime;
    return item;
}

// ---- Rewards

namespace
{
/// Currencies of a reward that are converted to items, with the ids of these items.
constexpr std::pair<ePOINT, int32_t> tableRewardItem[] = {
    {ePOINT::EXP, 1},         {ePOINT::GOLD, 2},       {ePOINT::RUBY, 3},          {ePOINT::CASH, 4},
    {ePOINT::SOCIALPOINT, 5}, {ePOINT::SKILLPOINT, 6}, {ePOINT::ROULETTEPOINT, 7}, {ePOINT::ROULETTEDAILYPOINT, 7},
    {ePOINT::MUNPAPOINT, 34}, {ePOINT::MUNPAGOLD, 35},
};
// Counts from the start of the table, so EXP to SKILLPOINT must stay in front.
constexpr size_t usualCurrencies = 6; // number of those that appear in most rewards

std::vector<_ITEM_DATA> currenciesOf(const _REWARD_DATA& reward, size_t currencies)
{
    std::vector<_ITEM_DATA> items;
    // Amounts of 0 are skipped. ROULETTEPOINT and ROULETTEDAILYPOINT share id 7, so a reward with
    // both gives two items with that id.
    for (auto [point, itemID] : std::span(tableRewardItem).first(currencies))
        if (const int32_t amount = reward.nPoint[+point]) Set(items.emplace_back(), itemID, amount);
    return items;
}
} // namespace

std::vector<_ITEM_DATA> GetItemData(const _REWARD_DATA& reward)
{
    std::vector<_ITEM_DATA> items = currenciesOf(reward, usualCurrencies);
    // An id without a serial is enough here. The overload with `action` skips such an item.
    std::ranges::copy_if(reward.ItemData, std::back_inserter(items),
                         [](const _ITEM_DATA& item) { return item.nSerial > 0 || item.nItemID != 0; });
    return items;
}

void GetItemData(const _REWARD_DATA& reward, const std::function<void(const _ITEM_DATA&)>& action)
{
    // The currency records exist only during this loop, so `action` must copy what it wants to
    // keep.
    for (const _ITEM_DATA& currency : currenciesOf(reward, std::size(tableRewardItem))) action(currency);
    for (const _ITEM_DATA& item : reward.ItemData)
        if (item.nSerial > 0) action(item);
}

// ---- Game table lookups

void GetRandomAbility(const _ITEM_DATA& item, const TableHelper::AbilityAction& action)
{
    for (int32_t ability : item.nRandomAbility) TableHelper::GetItemPropertAbility(ability, action);
}

int32_t GetMaxLevel(const _ITEM_DATA& item)
{
    const _TABLE_ITEM* row;
    return TryGetTable(item, row) ? row->MaxLevel() + 2 * item.nTranscend : 0;
}

int32_t GetExpSacrifice(const _ITEM_DATA& item, const _TABLE_ITEM* row)
{
    // TryGetTable fills `row` only if the caller passed none. An unknown item gives 0.
    const int32_t least = row || TryGetTable(item, row) ? static_cast<int32_t>(row->dwItemexp) : 0;
    // With dwItemexp 300, a level 5 item with 1000 experience gives 550, and one with 400 gives
    // 300, because 220 is less. At level 1, nExp is ignored.
    return item.nLevel > 1 ? std::max(least, static_cast<int32_t>(static_cast<float>(item.nExp) * 0.55f)) : least;
}

// ---- Formatting for the log

std::string ToString_Property(const _ITEM_DATA& item)
{
    return StringMng::Format("Serial: {0}, ItemID: {1}, Level: {2}, Rate: {3}", item.nSerial, item.nItemID,
                             item.nPropertyLevel, item.nPropertyRate);
}

std::string ToString_RandomAbility(const _ITEM_DATA& item)
{
    const auto& random = item.nRandomAbility;
    return StringMng::Format("{0},{1},{2},{3},{4}", random[0], random[1], random[2], random[3], random[4]);
}

std::string ToString2(const _ITEM_DATA& item)
{
    // The placeholders are not in numerical order: {11} is nTranscend, printed right after the
    // level. An argument inserted in the middle shifts all later numbers.
    return StringMng::Format("serial: {0}, id: {1}, count: {2}, exp: {3}, level: {4}({11})_{5}, p_level: {6}, "
                             "p_rate: {7}, random: {8}, stones: {9}, lock: {10}, expire: {12}",
                             item.nSerial, item.nItemID, item.nCount, item.nExp, item.nLevel, item.nEnchant,
                             item.nPropertyLevel, item.nPropertyRate, ToString2(item.nRandomAbility),
                             ToString2(item.StoneData), item.nLock, item.nTranscend, ToString2(item.dtExpireTime));
}

std::string ToString2(const _STONE_DATA& stone)
{
    return StringMng::Format("nItemID: {0}, nExp: {1}, nLevel: {2}, Expire:{3}", stone.nItemID, stone.nExp,
                             stone.nLevel, ToString2(stone.dtExpireTime));
}

std::string ToString2(std::span<const _STONE_DATA> stones)
{
    std::string text;
    // Empty sockets are printed as 0, so the position in the text still shows the socket.
    for (const _STONE_DATA& stone : stones) text += std::to_string(stone.nItemID) + " ";
    return text;
}

std::string ToString2(std::span<const int32_t> values)
{
    std::string text;
    for (int32_t value : values) text += std::to_string(value) + " ";
    return text;
}
