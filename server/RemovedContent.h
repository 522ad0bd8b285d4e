#pragma once

#include <cstdint>
#include <set>

class TableManager;

namespace server
{
class GameService;
class Player;

constexpr int32_t firstZone = 101;
/// Whether the zone exists and has a spawn point.
bool canBeEntered(TableManager& tables, int32_t zone);

/// Repairs dangling references of a saved character to content that the host has removed. Removed items, skills and progress
/// are kept in case the content returns.
void dropRemovedContent(Player& player);
/// Returns the ids of players for whom dropRemovedContent() may have more to do, even with the same tables: items that exist
/// again wait for room in the inventory, and removed offers wait until the seller can receive the gold.
std::set<uint32_t> playersWithRemovedContent(GameService& service);
/// Moves all players from removed quests to the latest remaining ones, and mails earned rewards. `before`: the tables of the
/// previous run.
void dropRemovedQuests(GameService& service, TableManager& before);
/// Moves all players from removed steps of achievement and event chains to remaining ones.
void dropRemovedSteps(GameService& service, TableManager& before);
} // namespace server
