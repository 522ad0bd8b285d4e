#pragma once

#include <cstdint>

class TableManager;

namespace server
{
class GameService;
class Player;

constexpr int32_t firstZone = 101;
/// A zone that no row leads into is as good as none.
bool canBeEntered(TableManager& tables, int32_t zone);

/// Whoever hosts the game can take away what a saved character points at. Then it goes on from the next best place, and
/// without what it cannot use. That is kept, in case that it comes back.
void dropRemovedContent(Player& player);
/// The same for the quests of all. Only the tables of the last time tell where those stood, and what they gave: what a
/// character had earned comes by mail.
void dropRemovedQuests(GameService& service, TableManager& before);
/// And for achievements and events that follow one another.
void dropRemovedSteps(GameService& service, TableManager& before);
} // namespace server
