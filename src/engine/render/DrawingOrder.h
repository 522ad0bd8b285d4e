#pragma once

#include "engine/render/MeshRenderer.h"

/// Artificial camera distances of water and ground marks. Transparent objects are drawn from far to near, so that water comes
/// first, then the marks, then other objects.
namespace DrawingOrder
{
constexpr float marks = 1e5f, water = 1e6f;

inline bool isMark(const MeshCall& call) { return call.distance >= marks && call.distance < water; }
} // namespace DrawingOrder
