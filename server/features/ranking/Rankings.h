#pragma once

#include <array>
#include <cstdint>
#include <set>

namespace server
{
class GameService;
class Player;

/// A character's values in all rankings of characters.
using RankingValues = std::array<int64_t, 30>;

/// Returns the character's values. Those of the exchange omit offers that are still listed.
RankingValues rankingValues(const Player& player);
/// Returns the ids of all characters that a ranking of characters shows.
std::set<uint32_t> rankedCharacters(const GameService& service);
} // namespace server
