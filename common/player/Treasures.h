#pragma once

// Treasures. The hundreds of a treasure's id are its group, of which a player has one; the rest is the evolution stage.

#include "engine/Slots.h"
#include "net/protocol/records/User.h"

#include <cstdint>
#include <string>

using TreasureSlots = Slots<_GIBO_DATA, 8>;

/// Whether the player owns the treasure.
inline bool IsValid(const _GIBO_DATA& treasure) { return treasure.nID >= 1 && treasure.nLevel > 0; }
/// Returns the active treasure, or null.
Held<_GIBO_DATA> GetEnable(const TreasureSlots& treasures);
/// Returns the player's treasure of a group, or null. `group` is the treasure's id, rounded down to a multiple of 100.
Held<_GIBO_DATA> GetGiboData(const TreasureSlots& treasures, int32_t group);
/// Updates all treasures from the server's data.
void Update(TreasureSlots& treasures, const TreasureSlots& newData);

/// Returns the next evolution stage, or null if there is none.
Held<_GIBO_DATA> NextEvolution(const _GIBO_DATA& treasure);

/// Formats a treasure for the log.
std::string ToString2(const _GIBO_DATA& treasure);
