#pragma once

#include "net/protocol/records/Items.h"

#include <vector>

struct _DUNGEON_DATA;
struct _TABLE_ZONE;

namespace server
{
class Player;

/// A player's progress in the Three-Bell Tower, a dungeon whose floors are cleared in order. Each cleared floor has a record.
/// The nClearCount of each record is today's number of sweeps, see sweep().
class Tower
{
public:
    explicit Tower(Player& player) : player_(player) {}

    static bool isFloor(const _TABLE_ZONE& zone);
    /// Returns the zone id of the highest cleared floor, or 0.
    int32_t highestFloor() const;
    /// Throws Refusal unless `floor` is the lowest floor that the player has not cleared.
    void checkEntry(const _TABLE_ZONE& floor) const;
    void countClear(const _TABLE_ZONE& floor);
    int32_t floorsCleared() const { return static_cast<int32_t>(records().size()); }
    /// Returns how many creatures with this id are on the cleared floors. If they occur only there, returns the maximum integer
    /// instead.
    int32_t defeated(int32_t creature) const;
    /// Gives the repeatable rewards of all cleared floors again. Throws Refusal on failure, for example at the daily limit.
    _REWARD_DATA sweep();

private:
    std::vector<_DUNGEON_DATA*> records() const;

    Player& player_;
};
} // namespace server
