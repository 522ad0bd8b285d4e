#pragma once

#include "net/protocol/Enums.h"

#include <cstdint>
#include <vector>

struct _TABLE_ATTEND;

namespace server
{
class Player;

/// Rewards for attendance, playing time and offline time (rest points), stored in the player record.
class Attendance
{
public:
    explicit Attendance(Player& player) : player_(player) {}

    /// Adds the rest points for the time offline.
    void enter();
    /// Daily reset: sends earned but uncollected rewards for playing time by mail, and starts these rewards anew. Offers the
    /// next reward of the weekly and of the monthly series, unless the last one is still uncollected. A level-1 character gets
    /// no rewards before it completes a quest.
    void startDay();
    /// Starts the rewards after the first quest. False if they had already started.
    bool begin();
    /// Updates the rewards for playing time.
    void played();

    // ---- Requests of the player. They throw Refusal if a condition is not met.
    /// Sends the reward by mail.
    void reward(int32_t attendID);
    /// Exchanges rest points for as many rewards as possible. `isMultiple`: larger rewards, which also cost rubies.
    void restReward(int32_t attendID, bool isMultiple);

private:
    bool hasNone() const;
    std::vector<const _TABLE_ATTEND*> rows(eATTENDTYPE type) const;
    int32_t itemOf(const _TABLE_ATTEND& row) const;

    Player& player_;
};
} // namespace server
