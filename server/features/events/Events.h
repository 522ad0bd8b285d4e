#pragma once

#include "net/protocol/records/User.h"
#include "server/features/items/Rewards.h"

struct _TABLE_EVENT;

namespace server
{
class Player;

/// Progress of a player's events, stored in the player record. The record contains only the current step of an event chain.
class Events
{
public:
    /// Id of the tb_mobile_event_control row that selects the events, roulettes and season pass.
    static constexpr int32_t control = 1;

    explicit Events(Player& player) : player_(player) {}

    /// Adds new events, and clears the progress of ended ones. Call regularly.
    void renew();
    /// Resets the daily events, and the number of roulette points that the player can earn today.
    void startDay();
    /// Counts progress of events. `what` and `value`: the fulfilled condition. `times`: how often.
    void count(eQUESTTRIGGER what, int32_t value, int32_t times);
    /// Adds the roulette and season points for a killed monster.
    void addPointsOfHunt();
    /// Permanent drop bonus for all players in percent. Clients display it.
    static constexpr int32_t moreDrops = 25;
    /// Gives the reward. Returns the next step of a chain, if any. Throws Refusal if there is nothing to claim.
    _EVENT_DATA reward(int32_t eventID, Payment payment = payOut);

private:
    /// Returns the item id for the player's class, faction and gender in the row `reward` of tb_mobile_event_reward. 0: none.
    int32_t itemOf(int32_t reward) const;
    const _TABLE_EVENT* rowOf(const _EVENT_DATA& event) const;
    /// Replaces the event by the next step of its chain. False if there is none.
    bool goOn(_EVENT_DATA& event, const _TABLE_EVENT& row) const;

    Player& player_;
};
} // namespace server
