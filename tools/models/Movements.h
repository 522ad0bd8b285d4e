#pragma once

#include "models/ModelWriter.h"

/// Parses animations: rotations of bones in degrees about x, y and z, offsets of the hips in metres (up, ahead, aside).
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
/// Plain numbers are evenly distributed over the length; "0.36:-52" is the value at 0.36 s. "~" stands for both sides: the
/// right side gets the mirrored rotation, in loops half a cycle later. "like Run" copies the rotations, offsets and steps of the
/// movement Run, and later lines can replace them. "then Flip 0.7" appends the rotations and offsets of the movement Flip, from
/// 0.7 s on. If the height of the hips is neither given nor copied, the lowest foot touches the ground.
///
/// Animation events, with their time: "begin": start of an attack (number of hits, hit effect); "blow": a hit (strength of the
/// attacker's camera shake); "fx": an effect ("at" a position, with a "turn", "for" a duration, "on" a bone; "stays": does not
/// move with the character); "sound"; "voice": male and female sound; "quake": a camera shake, for other players too; "step": a
/// footfall with its sound, and the purchased run effect, if any.
std::vector<Movement> readMovements(const std::string& text, const std::vector<Joint>& joints);

extern const char* const humanMovements;
extern const char* const rareMovements; // require humanMovements
extern const char* const animalMovements;
