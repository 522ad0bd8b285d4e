#pragma once

#include "player/UserItems.h"
#include "server/Player.h"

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

/// Notifies the player of points and items gained since construction.
///
///     const Gains gains(player);
///     player.point(ePOINT::GOLD) += 10;
///     gains.tell({});
class Gains
{
public:
    explicit Gains(Player& player) : player_(player), before_(player.record.nPoint) {}
    /// Sends the gained points, and `items` as they are in the inventory. `creature`: their source, or 0.
    void tell(std::span<const _ITEM_DATA> items, int32_t creature = 0) const;
    /// Sends gained event points, for replies that do not contain them.
    void tellEventPoints() const;

private:
    bool hasGained(ePOINT point) const { return player_.record.nPoint[+point] != before_[+point]; }
    void tellWheel() const;

    Player& player_;
    const std::array<int32_t, +ePOINT::TOTAL_POINT> before_;
};

/// Gives all rewards and notifies the player. Throws Refusal if the inventory is full, and gives nothing. Skips entries without
/// item or count.
void payOut(Player& player, std::span<const Reward> rewards);
/// Gives all rewards and notifies the player. Items without room in the inventory come by mail from `sender`.
void payOutOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender);
/// Gives unclaimed rewards. Items without room in the inventory come by mail.
void payOutLate(Player& player, std::span<const Reward> rewards);
using Payment = decltype(&payOut);
/// Gives all rewards, and returns them for the reply. The client adds the returned rewards to its record.
_REWARD_DATA handOver(Player& player, std::span<const Reward> rewards);
/// As handOver(), but items without room in the inventory come by mail from `sender`.
_REWARD_DATA handOverOrMail(Player& player, std::vector<Reward> rewards, const std::string& sender);
/// Converts a reward for clients that cannot compare it with the earlier inventory: separate items with the gained counts.
_REWARD_DATA withGainedCounts(_REWARD_DATA given, const ItemSlots& before);
} // namespace server
