#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Mesh.h"

/// A shape that rays and other shapes meet. It moves with its object, and is on the object's layer. A trigger lets others
/// through: its components and theirs hear of it (Component::triggerEntered, triggerLeft).
class Collider : public Component
{
public:
    Vec3 center;
    bool isTrigger = false;

    LAYOUT_FIELDS(center, isTrigger)
};

/// A box in which the object can be hit.
class BoxCollider : public Collider
{
public:
    Vec3 size{1, 1, 1};
    LAYOUT_FIELDS(size)
};

class SphereCollider : public Collider
{
public:
    float radius = 0.5f;
    LAYOUT_FIELDS(radius)
};

/// Upright.
class CapsuleCollider : public Collider
{
public:
    float radius = 0.5f, height = 2;
    LAYOUT_FIELDS(radius, height)
};

/// Triangles that never move: grounds, houses.
class MeshCollider : public Collider
{
public:
    Held<Mesh> mesh;
    LAYOUT_FIELDS(mesh)
};

struct RayHit
{
    Ref<Collider> collider;
    Vec3 point, normal;
    float distance = 0;
};

/// What meets what. Colliders meet each other once a frame, before the updates; rays at any time.
class Physics
{
public:
    /// The nearest thing on these layers, a mask as in LayerManager; triggers only when asked for.
    static std::optional<RayHit> ray(const Ray& ray, float length, int layers = ~0, bool alsoTriggers = false);
    /// All of them, the nearest first.
    static std::vector<RayHit> rayAll(const Ray& ray, float length, int layers = ~0, bool alsoTriggers = false);

    /// Whether triggers hear of one another's layers; without a word, all do.
    static void setMeeting(int layer, int other, bool meet);
};
