#pragma once

#include <cstdint>

/// Prices that stand in no game table. The client shows them before the player agrees, and the service charges them.
namespace Prices
{
/// Price of new quests in place of the offered ones, in gold or in rubies.
struct NewQuests
{
    int32_t gold, rubies;
};
constexpr NewQuests dailyQuests{20'000, 20}, guildQuests{20'000, 200};
constexpr int32_t moreScrollQuests = 200; // in rubies, once a day
} // namespace Prices
