#pragma once

#include "engine/render/MeshRenderer.h"

/// Camera distances for sorting water and ground marks. Larger than those of all other meshes, so that both are drawn before
/// other transparent objects.
namespace DrawingOrder
{
constexpr float marks = 1e5f, water = 1e6f;

inline bool isMark(const MeshCall& call) { return call.distance >= marks && call.distance < water; }
} // namespace DrawingOrder
