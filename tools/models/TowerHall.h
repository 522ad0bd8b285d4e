#pragma once

#include "models/ModelWriter.h"

// The hall that all floors of the tower have in common. The middle of its boards is at 0; one comes in at the near end.
namespace hall
{
constexpr float half = 22, nearEnd = -25, farEnd = 21; // the walls

/// Where the pillars stand: on both sides, and behind one another.
constexpr float aisle = 14;
constexpr std::array<float, 6> pillarsAt{-23, -15, -7, 1, 9, 17};

constexpr float moonX = -2 * half / 7; // it stands behind the far wall
} // namespace hall

/// What stands on one floor only.
void addTowerThings(ModelData& model);
