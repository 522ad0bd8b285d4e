#pragma once

#include "player/UserItems.h"
#include "server/player/Player.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace server
{
struct Reward
{
    int32_t item = 0, count = 0;
};

/// Notifier for rewards: informs the player of the points gained after the notifier was constructed.
///
///     const Gains gains(player);
///     player.point(ePOINT::GOLD) += 10;
///     gains.tell({});
class Gains
{
public:
    explicit Gains(Player& player) : player_(player), before_(player.record.nPoint) {}
    /// Notifies the player of the gained points and items. May omit some points, such as arena points. `items`: copies of the
    /// changed stacks in the inventory. `creature`: entity id of the creature that gave the reward, or 0.
    void tell(std::span<const _ITEM_DATA> items, int32_t creature = 0) const;
    /// Notifies the player of gained event points, such as lucky coins. For use with replies that do not contain these points.
    void tellEventPoints() const;

private:
    bool hasGained(ePOINT point) const { return player_.record.nPoint[+point] != before_[+point]; }
    void tellWheel() const;

    Player& player_;
    const std::array<int32_t, +ePOINT::TOTAL_POINT> before_;
};

/// Gives all rewards and notifies the player. If the items do not fit into the inventory, throws Refusal and gives nothing.
/// Skips entries without item or count.
void payOut(Player& player, std::span<const Reward> rewards);
/// Gives all rewards and notifies the player. If not all items fit into the inventory, all of them come by mail from `sender`.
void payOutOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender);
/// As payOutOrMail(), with an NPC as the sender.
void payOutLate(Player& player, std::span<const Reward> rewards);
using Payment = decltype(&payOut);
/// Gives all rewards, and returns the reward data for the reply to the client. If the items do not fit into the inventory,
/// throws Refusal and gives nothing.
_REWARD_DATA handOver(Player& player, std::span<const Reward> rewards);
/// As handOver(), but if not all items fit into the inventory, all of them come by mail from `sender`.
_REWARD_DATA handOverOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender);
/// Returns the reward with the gained count of each item, in place of the total count of its stack. For clients that reconnect
/// after the reward, and so cannot compare the stacks with the earlier inventory. `before`: the inventory before the reward.
_REWARD_DATA withGainedCounts(_REWARD_DATA given, const ItemSlots& before);
} // namespace server
