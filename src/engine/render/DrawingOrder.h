#pragma once

#include "engine/render/MeshRenderer.h"

/// Water and the marks on the ground are drawn before all else that is see-through. So they are told by their distance,
/// which is beyond that of all that stands there.
namespace DrawingOrder
{
constexpr float marks = 1e5f, water = 1e6f;

inline bool isMark(const MeshCall& call) { return call.distance >= marks && call.distance < water; }
} // namespace DrawingOrder
