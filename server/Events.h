#pragma once

#include "net/protocol/records/User.h"
#include "server/Rewards.h"

struct _TABLE_EVENT;

namespace server
{
class Player;

/// What happens to a player's events. They stand in its record: all of them from the login on, of a chain the present
/// step. Clients only change those that they know.
class Events
{
public:
    /// The row of tb_mobile_event_control that says what there is at present.
    static constexpr int32_t control = 1;

    explicit Events(Player& player) : player_(player) {}

    /// It gets those that it lacks. To be called now and then.
    void renew();
    /// Some can be done again each day.
    void startDay();
    /// Something that events may ask for has happened.
    void count(eQUESTTRIGGER what, int32_t value, int32_t times);
    /// The points that each monster brings for the wheel and for the season.
    void addPointsOfHunt();
    /// So many percent more of what monsters leave behind, for everybody. The clients tell of it.
    static constexpr int32_t moreDrops = 25;
    /// Gives the reward. Returns the next step of a chain, if any. Refuses the request when it cannot be.
    _EVENT_DATA reward(int32_t eventID, Payment payment = payOut);

private:
    /// What the player gets of a row of tb_mobile_event_reward.
    int32_t itemOf(int32_t reward) const;
    const _TABLE_EVENT* rowOf(const _EVENT_DATA& event) const;
    /// It becomes the next step of its chain, if there is one.
    bool goOn(_EVENT_DATA& event, const _TABLE_EVENT& row) const;

    Player& player_;
};
} // namespace server
