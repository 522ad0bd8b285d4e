#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"

class NGUIBehaviour;

// Travel commands of the player, mostly from windows.

enum class Begins { Here, InTheField };

/// Runs `action` at once if the player is in `zone` or in the field. Elsewhere, such as in a dungeon, first asks the player
/// whether to leave, and runs `action` after leaving.
void LeaveFor(int32_t zone, const Action& action);
void LeaveFor(Begins place, const Action& action);
/// Runs `action`, such as a change of channel. If the player is neither in the field nor in the guild manor, first asks whether
/// to leave the zone, and runs `action` after leaving.
void LeaveDungeonFor(const Action& action);

/// Travels to a position by auto-move, or by teleport scroll if the player chooses this. Closes `window` and runs `hasChosen`
/// at the start of the auto-move, or after the teleport.
void TravelTo(int32_t zone, const Vec3& place, const Vec3& face, const Ref<NGUIBehaviour>& window,
              const Action& hasChosen = {});
/// Travels to a party member, also into the party's dungeon. Shows a message if the member is offline or out of reach.
void TravelToFriend(uint32_t playerID);
/// Starts the journey to a creature of this kind. May first ask the player whether to walk or to teleport. Closes `window`,
/// then calls `setOut`: with 1 after a teleport, or with 0 if `setOut` has to start the walk.
void TravelTo(int32_t creature, const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut);
