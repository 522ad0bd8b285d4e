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

/// Replaces the player's dungeon records with `newData`. Records of known dungeons keep their objects, so that holders see the
/// changes.
void UpdateDungeonData(_USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData);
/// Returns the player's record of a dungeon, or null.
Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, int32_t dungeonID);
/// Returns the player's record of a zone, or null. For a zone in a group, returns the record of the group.
Held<_DUNGEON_DATA> GetDungeonData(const _USER_DATA& user, const struct _TABLE_ZONE& zone);
/// Returns the player's record of a dungeon in the group, or null if there is none.
Held<_DUNGEON_DATA> GetDungeonGroupData(const _USER_DATA& user, int32_t group);
/// Whether the player has already won today in a zone with a reward for the first victory of the day (see hasFirstVictory).
bool HasWonToday(const _USER_DATA& user, TableManager& tables);
/// Compares the player's list of dungeons with a new list in the same order. Returns the id of the first dungeon whose number
/// of clears differs; 0 if there is none.
int32_t GetDungeonClearStart(const _USER_DATA& user, const Slots<_DUNGEON_DATA, 500>& newData);

/// Returns the duration of a pet adventure; 0 for none.
TimeSpan LengthOf(eADVENTURE_TYPE type);
bool IsAdventure(const _PET_ADVENTURE_DATA& adventure, int32_t petID);
bool IsPetAdventure(const _USER_DATA& user, int32_t petID);
/// Returns the state of the player's pet adventure in an area. Null for an unknown area.
_PET_ADVENTURE_DATA* GetPetAdventureDataOfZonID(_USER_DATA& user, int32_t areaID);
/// Copies an adventure. A `remainSeconds` above 0 determines the end time.
void Set(_PET_ADVENTURE_DATA& adventure, const _PET_ADVENTURE_DATA& source, int32_t remainSeconds);
/// Adds or updates an adventure.
void UpdatePetAdventureData(_USER_DATA& user, const _PET_ADVENTURE_DATA& adventure, int32_t remainSeconds);
void UpdatePetAdventureData(_USER_DATA& user, int32_t areaID, eADVENTURE_RESULT result);

/// Lists the differences between two states of a pet adventure for the log, one per line.
std::string ToStringCompare(const _PET_ADVENTURE_INFO& info, const _PET_ADVENTURE_DATA& adventure,
                            int32_t remainSeconds);
std::string ToString2(const _PET_ADVENTURE_DATA& adventure);
