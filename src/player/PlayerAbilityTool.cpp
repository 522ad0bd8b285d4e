/*
 * Works out the abilities of items and keeps the results in two caches shared by the whole file:
 * one by the key of an item record, one by item id for new items. Lookups by serial or slot first
 * find the record in the user's data and then take the same path as a lookup by record. That path
 * drops outdated caches, derives the key and calculates only if the key is unknown. Cached entries
 * are handed out shared, so the power that is later written into them reaches everyone who holds
 * one. The character's own abilities live in one static object, which the power functions read.
 */
#include "player/PlayerAbilityTool.h"

#include "net/protocol/records/Creatures.h"
#include "player/Creatures.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "player/ServerClock.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

#include <cstring>
#include <deque>
#include <unordered_map>

PlayerAbilityInfo PlayerAbilityTool::playerAbilityInfo;

namespace
{
// Mixes the key in steps of 8 bytes; the assertion guarantees that no bytes are left over at the
// end. Multiplication carries bits only upwards, so the shift by 32 brings the upper half back
// into the lower bits after each step. memcpy reads the bytes without demands on their alignment.
struct KeyHash
{
    size_t operator()(const ItemKey& key) const
    {
        uint64_t hash = 0, part;
        static_assert(sizeof key % sizeof part == 0);
        for (size_t i = 0; i < sizeof key; i += sizeof part) {
            std::memcpy(&part, reinterpret_cast<const char*>(key.data()) + i, sizeof part);
            hash = (hash ^ part) * 0x9E3779B97F4A7C15;
            hash ^= hash >> 32;
        }
        return hash;
    }
};

constexpr size_t maxItems = 1000;
std::unordered_map<ItemKey, Held<ItemDataAbility>, KeyHash> items;
std::deque<ItemKey> itemsByAge;
std::unordered_map<uint32_t, Held<ItemDataAbility>> newItems; // by item id

Held<ItemDataAbility> make(const _ITEM_DATA& itemData, const ItemKey& key)
{
    auto made = std::make_shared<ItemDataAbility>();
    _ABILITY_INFO added;
    // The abilities come in two parts, which are summed before the power is taken below. If the
    // call fails, the record is cleared, so that nothing it may have written is cached.
    if (TableHelper::GetItemAbility(itemData, made->abilityInfo, added))
        made->abilityInfo.Add(added);
    else
        made->abilityInfo.Clear();
    made->key = key;
    made->serial = itemData.nSerial;
    made->power = made->abilityInfo.power();
    made->level = itemData.nLevel;
    made->enchant = itemData.nEnchant;
    // Without a row for the item id, the entry is still made and cached, and these fields keep
    // their initial values.
    if (const _TABLE_ITEM* row = TableManager::instance()->mTableItem.Find(itemData.nItemID)) {
        made->dwItemType = row->dwItemType;
        made->dwEquipItemType = row->dwEquipItemType;
        made->dwCanStoreSell = row->dwCanStoreSell;
        made->setAbilityId = row->dwitem_Set_item_Ab_Id;
        made->dwGrade = row->dwGrade;
        made->tab = TableHelper::GetInventoryTab(row);
    }
    return made;
}

/// Clears the caches after the game tables were reloaded.
void followTables()
{
    static int32_t known = 0;
    const int32_t closings = tables().Closings();
    // exchange() stores the new count and returns the old one, so each change clears the caches
    // once: with 2 known and 3 closings, this call clears, and the next one finds 3 and returns.
    // The map and the queue must be cleared together, because eviction expects each queued key to
    // be in the map.
    if (std::exchange(known, closings) == closings) return;
    items.clear();
    itemsByAge.clear();
    newItems.clear();
}
} // namespace

Held<ItemDataAbility> PlayerAbilityTool::GetItemDataAbility(const _ITEM_DATA& item)
{
    if (item.nItemID == 0) return nullptr;
    followTables();
    // The key is made from the adjusted record, not from the argument, so that key and calculated
    // abilities describe the same state at the current server time.
    const _ITEM_DATA itemData = WithLastingStones(item, ServerClock::now());
    const ItemKey key = ToKey(itemData);
    if (const auto found = items.find(key); found != items.end()) return found->second;
    // Evicts the entry that was added first; a hit does not renew an entry's age. The check comes
    // before the insertion, so the cache grows to 1001 entries and then stays there.
    if (items.size() > maxItems) {
        items.erase(itemsByAge.front());
        itemsByAge.pop_front();
    }
    itemsByAge.push_back(key);
    return items[key] = make(itemData, key);
}

Held<ItemDataAbility> PlayerAbilityTool::GetItemDataAbility(int32_t nSerial)
{
    const auto& user = GameData::Inst()->_UserData;
    return user ? GetItemAbility(*user, nSerial) : nullptr;
}

Held<ItemDataAbility> PlayerAbilityTool::GetItemDataAbility(const _TABLE_ITEM& tblItem)
{
    followTables();
    // A reference to the map's own slot: the first request creates it as null, and the assignment
    // below fills it in place.
    Held<ItemDataAbility>& ability = newItems[tblItem.dwID];
    if (ability) return ability;
    // Sets only the abilities and the set id. The other fields, such as power and level, keep
    // their initial values, unlike in entries from make().
    ability = std::make_shared<ItemDataAbility>();
    ability->setAbilityId = tblItem.dwitem_Set_item_Ab_Id;
    TableHelper::GetItemAbility(static_cast<int32_t>(tblItem.dwID), 1, 0, [&](int32_t i, float base, float added) {
        ability->abilityInfo.value[i] += base + added;
    });
    return ability;
}

// Removes nothing, despite the name. It writes the character's total power into the cached entries
// of equipped items and 0 into the others, so call it after charaterAbility has been recalculated.
// Without a character, all of them get 0; a serial of 0 or less never counts as equipped.
void PlayerAbilityTool::ClearItemDataAbility()
{
    const auto own = playerAbilityInfo.creaturePC();
    const int32_t power = playerAbilityInfo.charaterAbility.power();
    for (const auto& [key, item] : items)
        item->_equipPower = own && item->serial > 0 && IsEquip(*own, item->serial) ? power : 0;
}

int32_t PlayerAbilityTool::GetEquipPower(const _ITEM_DATA& itemData, eEQUIPTYPE dwEquipItemType)
{
    using enum eEQUIPTYPE;
    if (dwEquipItemType <= EQUIPTYPE_NONE || dwEquipItemType > EQUIPTYPE_PREMIUM) return 0;
    // Costume slots are tried first; -1 means that the type belongs to no costume slot, and only
    // then is an equipment slot looked up. That slot is passed on even if it is -1.
    if (const int32_t costume = GetCostumeSlot(dwEquipItemType); costume != -1)
        return playerAbilityInfo.AbilityCharater(itemData, eCOSTUMESLOT(costume)).power();
    const int32_t slot = GetEquipSlot(dwEquipItemType, GameData::Inst()->_UserData.get());
    return playerAbilityInfo.AbilityCharater(itemData, eEQUIPSLOT(slot)).power();
}

std::array<float, 18> PlayerAbilityTool::GetAbilityValues(eABILITY ability)
{
    const PlayerAbilityInfo& own = playerAbilityInfo;
    const auto of = [&](const _ABILITY_INFO& source) { return source.value.at(+ability); };
    // The order is a contract with the callers, who know the sources only by index. The mentor
    // group's share is contained in passiveAbility and also has its own entry, so it is subtracted
    // here: 120 with a share of 20 gives 100 at index 5 and 20 at index 16.
    return {of(own.baseAbility),
            of(own.itemAbility),
            of(own.starAbility),
            of(own.monsterBookAbility),
            of(own.gradeAbility),
            of(own.passiveAbility) - of(own.sajeAbility),
            of(own.petAbility) + of(own.petItemAbility),
            of(own.titleAbility),
            of(own.achieveAbility),
            of(own.arenaAbility),
            of(own.guildPassiveAbility),
            of(own.haveCharaterAbility),
            of(own.addAbility),
            of(own.percentAbility),
            of(own.auraAbility),
            of(own.effectAbility),
            of(own.sajeAbility),
            of(own.clothBookAbility)};
}

Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, int32_t serial)
{
    const auto item = GetItemData(user, serial);
    return item ? PlayerAbilityTool::GetItemDataAbility(*item) : nullptr;
}

Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, eEQUIPSLOT slot)
{
    // The preset stores serials, not records, so the slot is resolved through the inventory.
    return GetItemAbility(user, CurrentDeck(user).nEquipItem.at(+slot));
}

Held<ItemDataAbility> GetItemAbility(const _USER_DATA& user, eCOSTUMESLOT slot)
{
    return GetItemAbility(user, CurrentDeck(user).nEquipCostume.at(+slot));
}
