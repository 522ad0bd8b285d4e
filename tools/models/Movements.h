#pragma once

#include "models/ModelWriter.h"

/// Movements, as text: the turns of bones in degrees about x, y and z, moves of the hips in metres (up, ahead, aside).
///
///     Run 0.62 s loop
///         Bip01 up -0.03 0.05 -0.03
///         Thigh~ x -58 -10 36 -14 -58
///     Attack1 0.80 s
///         ArmR x 0:-38 0.22:-178 0.36:-52 0.8:-38
///         begin 0.05 1 2_player/Cut
///         fx 0.26 2_player/Slash at 0 1.2 0.2 turn 0 0 90
///         blow 0.36
///
/// Plain numbers are spread evenly over the length; "0.36:-52" is at that second. "~" is the left side, and the right one
/// half a round later. "like Run" takes over what is not said anew; "then Flip 0.7" goes on with that after so many
/// seconds. Where nothing says how high the hips are, the feet stand on the ground.
///
/// What the game hears of it, each with its second: "begin", an attack that hits so many times, and what shows on who is
/// hit; "blow", it hits, and how much that shakes the own camera; "fx", an effect: "at" a place and with a "turn", "for"
/// so many seconds, "on" a bone, or it "stays" where it began; "sound"; "voice", a sound for men and one for women;
/// "quake", the cameras of all shake; "smoke", that of a runner who has bought one.
std::vector<Movement> readMovements(const char* text, const std::vector<Joint>& joints);

extern const char* const humanMovements;
extern const char* const animalMovements;
