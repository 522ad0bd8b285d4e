#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"

class NGUIBehaviour;

// Travel commands of the player, mostly from windows.

enum class Begins { Here, InTheField };

/// Runs `action` at once, or after leaving the current dungeon if the target is not in this zone. Asks the player first.
void LeaveFor(int32_t zone, const Action& action);
void LeaveFor(Begins place, const Action& action);
/// Runs an action that leaves the zone or the game, once the player is in the field or in the guild manor. Asks first in a
/// dungeon.
void LeaveDungeonFor(const Action& action);

/// Travels to a position by auto-move or teleport scroll, as the player chooses. Then closes `window`, and runs `hasChosen`.
void TravelTo(int32_t zone, const Vec3& place, const Vec3& face, const Ref<NGUIBehaviour>& window,
              const Action& hasChosen = {});
/// Follows a party member, also while the member moves on, and into the party's dungeon. Shows a message if no path leads
/// there.
void TravelToFriend(uint32_t playerID);
/// Travels to the nearest creature of this kind. `setOut` receives 1 if the player has used a teleport scroll.
void TravelTo(int32_t creature, const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut);
