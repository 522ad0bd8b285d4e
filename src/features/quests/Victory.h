#pragma once

#include "engine/Callback.h"

class Entity;

/// Short scene after the victory over a boss, for example at the end of a party dungeon. The camera turns aside if the player's
/// character could hide the body, and the boss may speak last words. Meanwhile, item notices wait, and so does automatic play
/// unless the character is attacked.
namespace Victory
{
/// Records the death of `entity` if it is a boss near the player's living character. In the field, also starts the victory
/// scene if Won() has just recorded a main quest that asks for this boss.
void Fallen(const Entity& entity);
/// Records that a main quest is fulfilled. In the field, also starts the victory scene if Fallen() has just recorded the death
/// of a boss that the quest asks for.
void Won(int32_t questID);
/// Shows the victory scene if Fallen() has just recorded the death of a boss and the player's character is alive. Then runs the
/// action, once the player is not typing in the chat. A change of zone or a later call cancels a waiting action.
void Then(Action action);
/// Runs the action. If the player is typing in the chat, first waits until the player has finished. A change of zone or a later
/// call cancels a waiting action.
void AfterWords(Action action);

bool IsMoment();
/// Whether the victory scene still needs the body of `entity`.
bool Keeps(const Entity& entity);
} // namespace Victory
