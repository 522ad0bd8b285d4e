#pragma once

// Achievements, dungeons, and pet adventures.

#include "engine/DateTime.h"
#include "engine/Slots.h"
#include "net/protocol/records/User.h"

#include <cstdint>
#include <string>

class TableManager;

/// Updates an achievement. Ignores an unknown one.
void UpdateAchieveData(_USER_DATA& user, const _ACHIEVE_DATA& achieve);

/// Updates the results of all dungeons, in place for holders of a record.
void UpdateDungeonData(_USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData);
/// Returns null if the player has no results in the dungeon.
Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, int32_t dungeonID);
/// Returns the results that apply to a zone: zones of a group share them.
Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, const struct _TABLE_ZONE& zone);
/// Returns the results of the first dungeon in the group that has any.
Held<_DUNGEON_DATA> GetDungeonGroupData(const _USER_DATA& user, int32_t group);
/// Whether the player has already won a dungeon today for which the first victory counts: see hasFirstVictory.
bool HasWonToday(const _USER_DATA& user, TableManager& tables);
/// Returns the first dungeon whose number of clears differs in the new list; 0 if there is none.
int32_t GetDungeonClearStart(const _USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData);

/// Returns the duration of a pet adventure; 0 for none.
TimeSpan LengthOf(eADVENTURE_TYPE type);
bool IsAdventure(const _PET_ADVENTURE_DATA& adventure, int32_t petID);
bool IsPetAdventure(const _USER_DATA& user, int32_t petID);
/// Returns null if there is no adventure in the area.
_PET_ADVENTURE_DATA* GetPetAdventureDataOfZonID(_USER_DATA& user, int32_t areaID);
/// Copies an adventure. A `remainSeconds` above 0 determines the end time.
void Set(_PET_ADVENTURE_DATA& adventure, const _PET_ADVENTURE_DATA& source, int32_t remainSeconds);
/// Adds or updates an adventure.
void UpdatePetAdventureData(_USER_DATA& user, const _PET_ADVENTURE_DATA& adventure, int32_t remainSeconds);
void UpdatePetAdventureData(_USER_DATA& user, int32_t areaID, eADVENTURE_RESULT result);

/// Lists the differences for the log, one per line.
std::string ToStringCompare(const _PET_ADVENTURE_INFO& info, const _PET_ADVENTURE_DATA& adventure,
                            int32_t remainSeconds);
std::string ToString2(const _PET_ADVENTURE_DATA& adventure);
