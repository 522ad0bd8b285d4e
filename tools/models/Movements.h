#pragma once

#include "models/ModelWriter.h"

/// Movements, as text: the turns of bones in degrees about x, y and z, moves of the hips in metres (up, ahead, aside).
///
///     Run 0.62 s loop
///         Bip01 up -0.03 0.05 -0.03
///         Thigh~ x -58 -10 36 -14 -58
///     Attack1 0.80 s
///         ArmR x 0:-38 0.22:-178 0.36:-52 0.8:-38
///         blow 0.36
///
/// Plain numbers are spread evenly over the length; "0.36:-52" is at that second. "~" is the left side, and the right one
/// half a round later. "like Run" takes over what is not said anew; "then Flip 0.7" goes on with that after so many
/// seconds. Where nothing says how high the hips are, the feet stand on the ground.
std::vector<Movement> readMovements(const char* text, const std::vector<Joint>& joints);

extern const char* const humanMovements;
extern const char* const animalMovements;
