#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"

class NGUIBehaviour;

// Travel commands of the player, mostly from windows.

enum class Begins { Here, InTheField };

/// Runs `action` at once if the target is in this zone, or if the player is not in a dungeon. Otherwise, asks the player, and
/// runs it after leaving the dungeon.
void LeaveFor(int32_t zone, const Action& action);
void LeaveFor(Begins place, const Action& action);
/// Leaves the dungeon, after asking the player, and then runs `action`, such as a change of channel. Outside dungeons and in
/// the guild manor, runs `action` at once.
void LeaveDungeonFor(const Action& action);

/// Travels to a position by auto-move or teleport scroll, as the player chooses. After the choice, closes `window` and runs
/// `hasChosen`.
void TravelTo(int32_t zone, const Vec3& place, const Vec3& face, const Ref<NGUIBehaviour>& window,
              const Action& hasChosen = {});
/// Follows a party member, also while the member moves on, and into the party's dungeon. Shows a message if that is not
/// possible.
void TravelToFriend(uint32_t playerID);
/// Asks whether to walk or to teleport to a creature of this kind, then closes `window`. `setOut` receives 1 after a teleport.
/// Otherwise, `setOut` has to start the walk.
void TravelTo(int32_t creature, const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut);
