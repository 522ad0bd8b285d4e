#pragma once

#include "net/protocol/records/Items.h"

#include <cstdint>
#include <span>

namespace server
{
class Player;

struct Reward
{
    int32_t item = 0, count = 0;
};

/// Gives the player all of it, or nothing when the bag is full: then it refuses the request. He hears of it. Those
/// without an item or a count are none.
void payOut(Player& player, std::span<const Reward> rewards);
/// The same, for a reply whose goods the client adds to what the player has: no other news may tell it of them.
_REWARD_DATA handOver(Player& player, std::span<const Reward> rewards);
} // namespace server
