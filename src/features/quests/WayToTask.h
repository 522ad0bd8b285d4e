#pragma once

#include "engine/Ref.h"
#include "net/protocol/Enums.h"

#include <functional>

class NGUIBehaviour;

// Travel to the places of quest conditions, for the tracker and the activity list.

/// Whether the character can travel to this creature, and hunt it, automatically. True for 0.
bool GoesByItself(int32_t creature);
/// Opens the window or dungeon page for a quest condition, or shows a message if the condition has none. Asks first if the
/// player has to leave a dungeon.
void LeadTo(eQUESTTRIGGER task, int32_t value);
/// Walks to a creature kind, and hunts it until `isDone`, or until the player takes control. Closes the window. If the player
/// teleports there instead, the hunt does not begin.
void GoHunting(
    int32_t creature, const Ref<NGUIBehaviour>& window, std::function<bool()> isDone = [] { return false; });
