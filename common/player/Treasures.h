#pragma once

// Treasures. The hundreds of a treasure's id are its group, of which the player has one; the rest is how far it has
// evolved.

#include "engine/Slots.h"
#include "net/protocol/records/User.h"

#include <cstdint>
#include <string>

using TreasureSlots = Slots<_GIBO_DATA, 8>;

/// The player owns it.
inline bool IsValid(const _GIBO_DATA& treasure) { return treasure.nID >= 1 && treasure.nLevel > 0; }
/// The one in use, or none.
Held<_GIBO_DATA> GetEnable(const TreasureSlots& treasures);
/// The one that the player owns of a group (300, 400, …), or none.
Held<_GIBO_DATA> GetGiboData(const TreasureSlots& treasures, int32_t group);
/// Takes what the server says of all of them.
void Update(TreasureSlots& treasures, const TreasureSlots& newData);

/// What it will become, or none when it cannot evolve any more.
Held<_GIBO_DATA> NextEvolution(const _GIBO_DATA& treasure);

/// For the log.
std::string ToString2(const _GIBO_DATA& treasure);
