#pragma once

#include <cstdint>
#include <set>

class TableManager;

namespace server
{
class GameService;
class Player;

constexpr int32_t firstZone = 101;
/// Whether the zone exists and has a spawn point for players.
bool canBeEntered(TableManager& tables, int32_t zone);

/// Repairs dangling references of a saved character to content that the host has removed, such as zones, items or skills. Keeps
/// the removed items and skill levels in case the content returns.
void dropRemovedContent(Player& player);
/// Returns the ids of the players for whom dropRemovedContent() may have more to do, even if the tables have not changed. For
/// example, items that exist again may wait for room in the inventory.
std::set<uint32_t> playersWithRemovedContent(GameService& service);
/// Moves players from removed story quests to an earlier quest that still exists, if any, and mails the earned rewards of
/// removed quests. `before`: the tables of the previous run.
void dropRemovedQuests(GameService& service, TableManager& before);
/// Moves players from removed steps of achievement and event chains to the last earlier step that still exists, if any.
/// `before`: the tables of the previous run.
void dropRemovedSteps(GameService& service, TableManager& before);
} // namespace server
