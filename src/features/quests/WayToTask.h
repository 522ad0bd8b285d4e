#pragma once

#include "engine/Ref.h"
#include "net/protocol/Enums.h"

#include <functional>

class NGUIBehaviour;

// Travel to the places of quest conditions, for the tracker and the activity list.

/// Whether a quest should send the character to this creature automatically. True for 0.
bool GoesByItself(int32_t creature);
/// Shows the player the way to fulfil a quest condition, for example by opening a window. Shows a message if there is no way.
void LeadTo(eQUESTTRIGGER task, int32_t value);
/// Closes `window`, and travels to a creature. If the character walks there and the creature is a monster, hunts until
/// `isDone`.
void GoHunting(
    int32_t creature, const Ref<NGUIBehaviour>& window, std::function<bool()> isDone = [] { return false; });
