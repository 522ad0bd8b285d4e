#pragma once

#include "engine/Ref.h"
#include "net/protocol/Enums.h"

#include <functional>

class NGUIBehaviour;

// Where something is done that quests ask for. The tracker leads there, and so does the list of activities.

/// The character gets to somebody of this kind, and hunts him, by itself: in the fields, and where gates lead. 0: nobody.
bool GoesByItself(int32_t creature);
/// To where the player does it: the page of a dungeon, with the right one chosen, or another window. Who is in a dungeon is
/// asked whether to leave it first; who is there already fights. It says so when nothing leads there.
void LeadTo(eQUESTTRIGGER task, int32_t value);
/// To creatures of this kind, and he begins to hunt them there, until it is done or the player steers. The window closes.
void GoHunting(
    int32_t creature, const Ref<NGUIBehaviour>& window, std::function<bool()> isDone = [] { return false; });
