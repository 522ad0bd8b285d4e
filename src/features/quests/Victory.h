#pragma once

#include "engine/Callback.h"

class Entity;

/// Short scene after the victory over a boss, for example at the end of a party dungeon. The camera shows the body, and the
/// boss may speak last words.
namespace Victory
{
/// Records the death of a nearby boss. Starts the victory scene if this death has fulfilled the main quest, except in dungeons.
void Fallen(const Entity& entity);
/// Records that a main quest is fulfilled. Starts the victory scene if the boss of the quest has just died nearby, except in
/// dungeons.
void Won(int32_t questID);
/// Shows the victory scene if a nearby boss has just died and the player's character is alive. Then runs the action, once the
/// player is not typing in the chat.
void Then(Action action);
/// Runs the action once the player has finished typing in the chat.
void AfterWords(Action action);

bool IsMoment();
/// Whether the victory scene still needs the body of `entity`.
bool Keeps(const Entity& entity);
} // namespace Victory
