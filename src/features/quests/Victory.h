#pragma once

#include "engine/Callback.h"

class Entity;

/// Short scene after a boss dies: the camera shows the body, and the boss may speak last words. Rewards and automatic play wait
/// until it ends.
namespace Victory
{
/// Records the death of a nearby boss. Starts the victory scene if this death has fulfilled the main quest.
void Fallen(const Entity& entity);
/// Records that a main quest is fulfilled. Starts the victory scene if the boss of the quest has just died.
void Won(int32_t questID);
/// Runs the action after a completed dungeon. If a boss has just died, shows the victory scene first.
void Then(Action action);
/// Runs the action once the player has finished typing in the chat.
void AfterWords(Action action);

bool IsMoment();
/// Whether the body has to stay until the end of the scene.
bool Keeps(const Entity& entity);
} // namespace Victory
