#pragma once

// Achievements, dungeons and the adventures of pets.

#include "engine/DateTime.h"
#include "engine/Slots.h"
#include "net/protocol/records/User.h"

#include <cstdint>
#include <string>

class TableManager;

/// One that is not there yet is not added.
void UpdateAchieveData(_USER_DATA& user, const _ACHIEVE_DATA& achieve);

/// Takes the results of all dungeons. Whoever holds one sees its new contents.
void UpdateDungeonData(_USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData);
/// None when the player has no results there.
Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, int32_t dungeonID);
/// What counts for a zone: those of a group share it.
Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, const struct _TABLE_ZONE& zone);
/// Of the first dungeon of the group that has some.
Held<_DUNGEON_DATA> GetDungeonGroupData(const _USER_DATA& user, int32_t group);
/// Whether today's first victory in a dungeon is behind him: see hasFirstVictory.
bool HasWonToday(const _USER_DATA& user, TableManager& tables);
/// The first dungeon that has been cleared again according to a new list; 0 for none.
int32_t GetDungeonClearStart(const _USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData);

/// Nothing for none.
TimeSpan LengthOf(eADVENTURE_TYPE type);
bool IsAdventure(const _PET_ADVENTURE_DATA& adventure, int32_t petID);
bool IsPetAdventure(const _USER_DATA& user, int32_t petID);
/// Null when there is none in the area.
_PET_ADVENTURE_DATA* GetPetAdventureDataOfZonID(_USER_DATA& user, int32_t areaID);
/// With seconds that are left, these decide when it ends.
void Set(_PET_ADVENTURE_DATA& adventure, const _PET_ADVENTURE_DATA& source, int32_t remainSeconds);
/// Takes an adventure, known or new.
void UpdatePetAdventureData(_USER_DATA& user, const _PET_ADVENTURE_DATA& adventure, int32_t remainSeconds);
void UpdatePetAdventureData(_USER_DATA& user, int32_t areaID, eADVENTURE_RESULT result);

/// For the log: a line for each difference.
std::string ToStringCompare(const _PET_ADVENTURE_INFO& info, const _PET_ADVENTURE_DATA& adventure,
                            int32_t remainSeconds);
std::string ToString2(const _PET_ADVENTURE_DATA& adventure);
