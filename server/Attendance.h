#pragma once

#include "net/protocol/Enums.h"

#include <cstdint>
#include <vector>

struct _TABLE_ATTEND;

namespace server
{
class Player;

/// What a player gets for coming, for playing, and for having been away. It stands in its record.
class Attendance
{
public:
    explicit Attendance(Player& player) : player_(player) {}

    /// It comes back: it has rested meanwhile.
    void enter();
    /// The gifts of the day begin again, and of the week and the month the next ones are due.
    /// Who has not done a quest yet sees the world first.
    void startDay();
    /// The first quest is done. Whether there were no gifts before.
    bool begin();
    /// It has played for some time.
    void played();

    // ---- What the player wishes. These refuse the request when it cannot be.
    /// By mail.
    void reward(int32_t attendID);
    /// All that it can have for its rest; more of it for rubies.
    void restReward(int32_t attendID, bool isMultiple);

private:
    bool hasNone() const;
    std::vector<const _TABLE_ATTEND*> rows(eATTENDTYPE type) const;
    int32_t itemOf(const _TABLE_ATTEND& row) const;

    Player& player_;
};
} // namespace server
