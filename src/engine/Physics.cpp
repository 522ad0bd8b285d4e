/*
 * Hands the four concrete collider types to the COMPONENT macro, inside an unnamed namespace.
 */
#include "engine/Physics.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(BoxCollider)
COMPONENT(SphereCollider)
COMPONENT(CapsuleCollider)
COMPONENT(MeshCollider)
} // namespace

std::optional<RayHit> Physics::ray(const Ray& ray, float length, int layers, bool alsoTriggers) { return std::nullopt; }
