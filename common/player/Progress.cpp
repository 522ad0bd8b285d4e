/*
 * Keeps the player's achievement, dungeon and pet adventure records up to date and answers
 * questions about them. The records stand in arrays inside `_USER_DATA`, searched from the front.
 * Among dungeons and adventures an id of 0 marks a free place, so lookups must either reject 0 or
 * use it on purpose to find room. Adventure end times come from ServerClock, so they follow the
 * server's time and not the device's.
 */
#include "player/Progress.h"

#include "core/Lookup.h"
#include "core/StringMng.h"
#include "player/Dates.h"
#include "player/ServerClock.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

void UpdateAchieveData(_USER_DATA& user, const _ACHIEVE_DATA& achieve)
{
    const auto stored = std::ranges::find(user.AchieveData, achieve.nAchieveID, &_ACHIEVE_DATA::nAchieveID);
    if (stored != user.AchieveData.end()) *stored = achieve;
}

void UpdateDungeonData(_USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData)
{
    // The dungeon id is the key by which `merge` pairs old and new records.
    user.DungeonData.merge(newData, [](const _DUNGEON_DATA& dungeon) { return dungeon.nDungeonID; });
}

Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, int32_t dungeonID)
{
    // Without this check, id 0 would match the first free place and return an empty record instead
    // of null.
    if (dungeonID != 0)
        for (size_t i = 0; i < user.DungeonData.size(); ++i)
            if (user.DungeonData[i].nDungeonID == dungeonID) return user.DungeonData.held(i);
    return nullptr;
}

Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, const _TABLE_ZONE& zone)
{
    // A zone with group 7 and id 701 is looked up as 7; with group 0 it is looked up as 701.
    return GetDungeonData(user, zone.dw_Group != 0 ? zone.dw_Group : zone.dwID);
}

Held<_DUNGEON_DATA> GetDungeonGroupData(const _USER_DATA& user, int32_t group)
{
    const auto tables = TableManager::instance();
    // Searches by the ids of the group's zones, not by the group number as the overload for a zone
    // does. The first zone with a record decides.
    for (const _TABLE_ZONE* zone : tables->Query("dw_Group = {0}", tables->mTableZone, group))
        if (auto dungeon = GetDungeonData(user, zone->dwID)) return dungeon;
    return nullptr;
}

bool HasWonToday(const _USER_DATA& user, TableManager& tables)
{
    return std::ranges::any_of(user.DungeonData, [&](const _DUNGEON_DATA& record) {
        // Purchased entries count, too: they require an earlier victory.
        if (record.nDungeonID == 0 || record.nClearCount + record.nChargeCount + record.nChargeCount02 == 0)
            return false;
        // The record's id is looked up as a zone id; a record without such a zone does not count
        // as a victory.
        const _TABLE_ZONE* const zone = tables.mTableZone.Find(record.nDungeonID);
        return zone && hasFirstVictory(zone->dwZoneType);
    });
}

int32_t GetDungeonClearStart(const _USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData)
{
    // Compares place by place and stops at the first free place or differing id, because from
    // there on the two lists no longer line up. Call this before UpdateDungeonData, which would
    // overwrite the old clear counts.
    for (size_t i = 0; i < newData.size(); ++i) {
        const _DUNGEON_DATA& stored = user.DungeonData[i];
        if (stored.nDungeonID == 0 || stored.nDungeonID != newData[i].nDungeonID) break;
        if (stored.nClearCount != newData[i].nClearCount) return stored.nDungeonID;
    }
    return 0;
}

TimeSpan LengthOf(eADVENTURE_TYPE type)
{
    // The enum value is the index: type 2 lasts 6 hours.
    constexpr Lookup<int32_t, 4> hours{{0, 3, 6, 12}, 0};
    return TimeSpan::hours(hours[+type]);
}

bool IsAdventure(const _PET_ADVENTURE_DATA& adventure, int32_t petID)
{
    // The type is checked first, so pet ids that remain in a record of type NONE do not make the
    // pets busy.
    return adventure.eType != eADVENTURE_TYPE::eADVENTURE_TYPE_NONE &&
           std::ranges::find(adventure.nPetID, petID) != adventure.nPetID.end();
}

bool IsPetAdventure(const _USER_DATA& user, int32_t petID)
{
    return std::ranges::any_of(user.PetAdventureData,
                               [&](const auto& adventure) { return IsAdventure(adventure, petID); });
}

_PET_ADVENTURE_DATA* GetPetAdventureDataOfZonID(_USER_DATA& user, int32_t areaID)
{
    // Area 0 finds a free record, which UpdatePetAdventureData relies on to add an adventure.
    const auto found = std::ranges::find(user.PetAdventureData, areaID, &_PET_ADVENTURE_DATA::nID);
    return found == user.PetAdventureData.end() ? nullptr : &*found;
}

void Set(_PET_ADVENTURE_DATA& adventure, const _PET_ADVENTURE_DATA& source, int32_t remainSeconds)
{
    adventure = source;
    // With 90 seconds left, the end is the server's current time plus 90 seconds. At 0 or below,
    // the end time copied from `source` stays, so this must follow the assignment.
    if (remainSeconds >= 1) SetDateTime(adventure.DateTime, ServerClock::now() + TimeSpan::seconds(remainSeconds));
}

void UpdatePetAdventureData(_USER_DATA& user, const _PET_ADVENTURE_DATA& adventure, int32_t remainSeconds)
{
    _PET_ADVENTURE_DATA* stored = GetPetAdventureDataOfZonID(user, adventure.nID);
    // A new area takes the first free record. If there is none, the adventure is dropped without
    // notice.
    if (!stored) stored = GetPetAdventureDataOfZonID(user, 0);
    if (stored) Set(*stored, adventure, remainSeconds);
}

void UpdatePetAdventureData(_USER_DATA& user, int32_t areaID, eADVENTURE_RESULT result)
{
    // Changes only the result and, unlike the overload above, takes no free record for an unknown
    // area.
    if (auto* stored = GetPetAdventureDataOfZonID(user, areaID)) stored->eResult = result;
}

std::string ToStringCompare(const _PET_ADVENTURE_INFO& info, const _PET_ADVENTURE_DATA& adventure,
                            int32_t remainSeconds)
{
    std::string differences;
    auto compare = [&](const std::string& name, const auto& before, const auto& after) {
        // Equal values add nothing, so two equal states give an empty string.
        if (before != after) differences += StringMng::Format("{0} {1}-> {2}\n", name, before, after);
    };
    const _PET_ADVENTURE_DATA& old = info.PetAdventureData;
    compare("nID", old.nID, adventure.nID);
    compare("eType", old.eType, adventure.eType);
    compare("eResult", old.eResult, adventure.eResult);
    for (size_t i = 0; i < old.nPetID.size(); ++i)
        compare("nPetID[" + std::to_string(i) + "]", old.nPetID[i], adventure.nPetID[i]);
    compare("DateTime.nDate", old.DateTime.nDate, adventure.DateTime.nDate);
    compare("DateTime.nTime", old.DateTime.nTime, adventure.DateTime.nTime);
    compare("nRemainTime", info.nRemainTime, remainSeconds);
    return differences;
}

std::string ToString2(const _PET_ADVENTURE_DATA& adventure)
{
    const auto& pets = adventure.nPetID;
    return StringMng::Format("nID:{0}, eType:{1}, eResult:{2}, nPetID:[{3},{4},{5},{6}], DateTime:{7}", adventure.nID,
                             adventure.eType, adventure.eResult, pets[0], pets[1], pets[2], pets[3],
                             ToString2(adventure.DateTime));
}
