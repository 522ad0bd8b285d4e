#pragma once

#include "engine/render/MeshRenderer.h"

/// Distances for water and ground marks, larger than all others, so that they are drawn before other transparent objects.
namespace DrawingOrder
{
constexpr float marks = 1e5f, water = 1e6f;

inline bool isMark(const MeshCall& call) { return call.distance >= marks && call.distance < water; }
} // namespace DrawingOrder
