#pragma once

#include "engine/Ref.h"
#include "net/protocol/Enums.h"

#include <functional>

class NGUIBehaviour;

// Travel to the places of quest conditions, for the tracker and the activity list.

/// Whether the character can travel to this creature, and hunt it, automatically. True for 0.
bool GoesByItself(int32_t creature);
/// Leads the player to a quest condition, for example by opening a window. Shows a message if there is no way.
void LeadTo(eQUESTTRIGGER task, int32_t value);
/// Travels to a creature, closes the window, and hunts until `isDone`. If the player teleports there, the hunt does not begin.
void GoHunting(
    int32_t creature, const Ref<NGUIBehaviour>& window, std::function<bool()> isDone = [] { return false; });
