/*
 * Converts the data of an arena player into game records: single items to _ITEM_DATA and back, and
 * the whole player to a _CREATURE_PC. Equipment lists contain only serials; GetCurItem() finds the
 * item for each, and the item table tells its slot. GetCreatureInfo() selects the arena preset
 * first, fills in values, equipment and pet, and finally derives HP and MP from the abilities.
 */
#include "features/arena/ArenaPlayer.h"

#include "net/protocol/records/Creatures.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

#include <algorithm>

namespace
{
/// Copies as many elements as fit.
template <class From, class To> void copy(const From& from, To& to)
{
    // Elements of `to` beyond the end of `from` keep their values.
    std::copy_n(from.begin(), std::min(from.size(), to.size()), to.begin());
}
} // namespace

// ---- Items

ArenaPlayer::item::item(const _ITEM_DATA& data)
    : itemid(data.nItemID), serial(data.nSerial), enchant(data.nEnchant), count(data.nCount), exp(data.nExp),
      level(data.nLevel), property(data.nPropertyLevel), propertyrate(data.nPropertyRate),
      random(data.nRandomAbility.begin(), data.nRandomAbility.end()), lock(data.nLock), transcend(data.nTranscend),
      date(data.dtExpireTime.nDate), time(data.dtExpireTime.nTime)
{
    // One stone is spread over five lists at the same index. Each stone is added, even an empty
    // one, so that the index stays its place in StoneData.
    for (const _STONE_DATA& stone : data.StoneData) {
        stoneid.push_back(stone.nItemID);
        stonelevel.push_back(stone.nLevel);
        stoneexp.push_back(stone.nExp);
        stonedate.push_back(stone.dtExpireTime.nDate);
        stonetime.push_back(stone.dtExpireTime.nTime);
    }
}

_ITEM_DATA ArenaPlayer::item::GetItemData() const
{
    _ITEM_DATA data{.nSerial = serial,
                    .nItemID = itemid,
                    .nCount = count,
                    .nExp = exp,
                    .nLevel = level,
                    .nEnchant = enchant,
                    .nPropertyLevel = property,
                    .nPropertyRate = propertyrate,
                    .nLock = lock,
                    .nTranscend = transcend,
                    .dtExpireTime = {date, time}};
    copy(random, data.nRandomAbility);
    for (size_t i = 0; i < data.StoneData.size(); ++i) {
        // The lists may be shorter than StoneData or differ in length; missing numbers become 0.
        // With two entries in stoneid and none in stonedate, both stones get the date 0.
        const auto of = [i](const Numbers& numbers) { return i < numbers.size() ? numbers[i] : 0; };
        _STONE_DATA& stone = data.StoneData[i];
        stone.nItemID = of(stoneid);
        stone.nLevel = of(stonelevel);
        stone.nExp = of(stoneexp);
        stone.dtExpireTime = {of(stonedate), of(stonetime)};
    }
    return data;
}

// The result points into `items`, so it must not be kept while that list changes.
const ArenaPlayer::item* ArenaPlayer::GetCurItem(int32_t serial) const
{
    const auto found = std::ranges::find(items, serial, &item::serial);
    // Serials of 0 or less find nothing, even if an item has such a serial.
    return serial > 0 && found != items.end() ? &*found : nullptr;
}

Held<_ITEM_DATA> ArenaPlayer::GetCoupleItem(size_t index) const
{
    const item* const ring = index < equipcouple0.size() ? GetCurItem(equipcouple0[index]) : nullptr;
    // A converted copy, independent of `items`. Null if the index is beyond the list or the serial
    // finds no item.
    return ring ? std::make_shared<_ITEM_DATA>(ring->GetItemData()) : nullptr;
}

// ---- The creature

int32_t ArenaPlayer::GetTitleID() const
{
    constexpr int32_t worn = 3;
    // Takes the first title in this state; 0 means that none is worn.
    const auto found = std::ranges::find(title, worn, &titleinfo::titlestate);
    return found == title.end() ? 0 : found->titleid;
}

Held<_CREATURE_PC> ArenaPlayer::GetCreatureInfo()
{
    // Changes the player itself, which is why this method is not const. The preset stays selected
    // afterwards.
    deckPreset = arenadeckpreset;
    const auto creature = std::make_shared<_CREATURE_PC>();
    creature->nLevel = level;
    creature->eFaction = static_cast<eFACTION>(faction);
    creature->eClass = static_cast<eCLASS>(wclass);
    creature->eGrade = static_cast<eGRADE>(grade);
    creature->eGender = static_cast<eGENDER>(gender);
    creature->dwPlayerID = playerid;
    creature->szName = nickname;
    copy(point, creature->nPoint);
    copy(ability, creature->fAbility);
    SetEquipItem(*creature);
    SetSummonPet(*creature);
    // Without an entry the creature keeps its default values; of several, only the first counts.
    if (!munpa.empty()) {
        creature->dwMunpaID = munpa[0].munpaid;
        creature->szMunpaName = munpa[0].munpaname;
        creature->szMark = munpa[0].mark;
    }
    creature->nTitleID = GetTitleID();
    // Replaces the HP and MP copied from `point`, so the creature starts with full values. Must
    // come after fAbility is filled. Fractions are cut off: 1234.9 becomes 1234.
    for (const ePOINT full : {ePOINT::HP, ePOINT::MP}) // the maximum has the ability with the same number
        creature->nPoint[+full] = static_cast<int32_t>(creature->fAbility[+full]);
    creature->szNickNameColor = nicknamecolor;
    creature->szNickNameLineColor = nicknamelinecolor;
    return creature;
}

/// Sets the visible equipment.
void ArenaPlayer::SetEquipItem(_CREATURE_PC& creature) const
{
    const auto slotOf = [](const item& worn) {
        const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(worn.itemid);
        // An item without a table row gets slot 0, which is neither weapon, armor nor costume.
        return row ? static_cast<int32_t>(row->dwEquipSlot) : 0;
    };
    constexpr int32_t weapon = 1, armor = 2, firstCostume = 10;
    for (const int32_t serial : GetCurEquipItem()) {
        const item* const worn = GetCurItem(serial);
        const int32_t slot = worn ? slotOf(*worn) : 0;
        // A missing item has slot 0 and is skipped here, so `worn` is not null below.
        if (slot != weapon && slot != armor) continue;
        // Slot 1 goes to index 0 and slot 2 to index 1.
        _ITEM_DATA& shown = creature.EquipItem[static_cast<size_t>(slot - weapon)];
        shown.nItemID = worn->itemid;
        // Only the weapon passes on its enchant level; for armor, just the item is set.
        if (slot == weapon) shown.nEnchant = worn->enchant;
    }
    for (const int32_t serial : GetCurEquipCostume()) {
        const item* const worn = GetCurItem(serial);
        // Slot 12 gives place 2. Slots below 10 and missing items give a negative number, which
        // becomes huge as size_t, so the one comparison below rejects them as well as slots that
        // are too high.
        const auto place = static_cast<size_t>(worn ? slotOf(*worn) - firstCostume : -1);
        if (place < creature.EquipCostume.size()) creature.EquipCostume[place].nItemID = worn->itemid;
    }
    Numbers hidden = GetCurHideCostume();
    // Fills up with zeros or cuts off, so that the copy fits the array exactly.
    hidden.resize(creature.nHideCostume.size());
    std::ranges::copy(hidden, creature.nHideCostume.begin());
}

void ArenaPlayer::SetSummonPet(_CREATURE_PC& creature) const
{
    const Numbers worn = GetCurEquipPet();
    // Only the first number counts; 0 means no pet.
    if (worn.empty() || worn[0] == 0) return;
    // A pet must also have state 0 to appear. If several entries match, the last one remains.
    for (const pet& each : pets)
        if (each.petid == worn[0] && each.state == 0)
            creature.SummonPet[0] = {.nPetID = each.petid, .nLevel = each.level, .nCount = each.count};
}
