#pragma once

#include "net/protocol/records/Items.h"

#include <vector>

struct _DUNGEON_DATA;
struct _TABLE_ZONE;

namespace server
{
class Player;

/// A player's progress in the Three-Bell Tower. Each cleared floor has a record. All records contain the same number: how often
/// the player has used sweep() today.
class Tower
{
public:
    explicit Tower(Player& player) : player_(player) {}

    static bool isFloor(const _TABLE_ZONE& zone);
    /// Returns the zone id of the highest cleared floor, or 0.
    int32_t highestFloor() const;
    /// Throws Refusal unless this is the next floor.
    void checkEntry(const _TABLE_ZONE& floor) const;
    void countClear(const _TABLE_ZONE& floor);
    int32_t floorsCleared() const { return static_cast<int32_t>(records().size()); }
    /// Returns the number of these creatures on cleared floors; the maximum integer if all of their floors are cleared.
    int32_t defeated(int32_t creature) const;
    /// Gives the rewards of all cleared floors again. Throws Refusal without a cleared floor, or at the daily limit.
    _REWARD_DATA sweep();

private:
    std::vector<_DUNGEON_DATA*> records() const;

    Player& player_;
};
} // namespace server
