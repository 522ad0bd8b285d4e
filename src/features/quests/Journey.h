#pragma once

#include "engine/Callback.h"
#include "engine/Math.h"

class NGUIBehaviour;

// The player has chosen where to go, mostly in a window. Whoever sends his character somewhere calls one of these.

enum class Begins { Here, InTheField };

/// For what is in this zone. From a dungeon no way leads there: the player is asked whether to leave it first. Then his
/// pages close, and the action runs when he is outside; otherwise at once.
void LeaveFor(int32_t zone, const Action& action);
void LeaveFor(Begins place, const Action& action);
/// For what takes him out of the zone again, or out of the game: it has to wait until he stands in the field, or in the manor of
/// his guild.
void LeaveDungeonFor(const Action& action);

/// To a place, on foot or with a scroll, as the player wants. Then the window closes, and the action runs.
void TravelTo(int32_t zone, const Vec3& place, const Vec3& face, const Ref<NGUIBehaviour>& window,
              const Action& hasChosen = {});
/// To this player of his party, also when he goes on meanwhile, or after him into the party's dungeon. It says so when no
/// way leads there.
void TravelToFriend(uint32_t playerID);
/// To somebody of this kind. `setOut` hears 1 when a scroll has led there already.
void TravelTo(int32_t creature, const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut);
