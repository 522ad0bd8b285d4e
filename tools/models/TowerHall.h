#pragma once

#include "models/ModelWriter.h"

// Dimensions of the hall that all floors of the tower share. The centre of its floor is at 0; players enter at the near end.
namespace hall
{
constexpr float half = 22, nearEnd = -25, farEnd = 21; // walls

/// Distance of both rows of pillars from the middle of the hall.
constexpr float aisle = 14;
/// Positions of the pillars along each row.
constexpr std::array<float, 6> pillarsAt{-23, -15, -7, 1, 9, 17};

constexpr float moonX = -2 * half / 7; // behind the far wall
} // namespace hall

/// Adds the models of objects that are not on every floor of the tower.
void addTowerThings(ModelData& model);
