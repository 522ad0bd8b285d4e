#pragma once

#include "engine/render/MeshRenderer.h"

/// The ground and the marks on it are told by their distance, which is beyond that of all that stands there. So ground is
/// drawn after the solid things that hide it, water before all else that is see-through, and marks next.
namespace DrawingOrder
{
constexpr float marks = 1e5f, ground = 1e6f, sky = 1e7f;

inline bool isGround(const MeshCall& call) { return call.distance == ground; }
inline bool isMark(const MeshCall& call) { return call.distance >= marks && call.distance < ground; }
} // namespace DrawingOrder
