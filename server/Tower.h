#pragma once

#include "net/protocol/records/Items.h"

#include <vector>

struct _DUNGEON_DATA;
struct _TABLE_ZONE;

namespace server
{
class Player;

/// The Three-Bell Tower, as far as a player has come. A floor has a record once it is cleared; that counts the sweeps of the
/// day, which are the same on all floors.
class Tower
{
public:
    explicit Tower(Player& player) : player_(player) {}

    static bool isFloor(const _TABLE_ZONE& zone);
    /// The last floor that has been cleared; 0 when there is none.
    int32_t highestFloor() const;
    /// Refuses all but the next floor.
    void checkEntry(const _TABLE_ZONE& floor) const;
    void clear(const _TABLE_ZONE& floor);
    int32_t floorsCleared() const { return static_cast<int32_t>(records().size()); }
    /// How many of this kind he has met on them. Where none is left above, that is enough for everybody who asks.
    int32_t defeated(int32_t creature) const;
    /// What all cleared floors bring once more. Refuses when there is none, or none is left today.
    _REWARD_DATA sweep();

private:
    std::vector<_DUNGEON_DATA*> records() const;

    Player& player_;
};
} // namespace server
