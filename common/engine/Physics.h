#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"
#include "engine/render/Mesh.h"

/// Collision shape for raycasts, sphere queries and triggers, on the layer of its object. Component::triggerEntered() and
/// triggerLeft() report contacts of triggers.
class Collider : public Component
{
public:
    Vec3 center;
    bool isTrigger = false;

    LAYOUT_FIELDS(center, isTrigger)

protected:
    struct Form
    {
        Vec3 size;
        bool isRound = false; // a sphere, or a capsule if higher than wide
        friend bool operator==(const Form&, const Form&) = default;
    };
    virtual Form form() const = 0;

    void enabled() override;
    void disabled() override;

private:
    friend class MeshCollider;
    friend class Physics;
    struct Body;

    Body* body_ = nullptr; // null while inactive
};

class BoxCollider : public Collider
{
public:
    Vec3 size{1, 1, 1};
    LAYOUT_FIELDS(size)

protected:
    Form form() const override { return {size}; }
};

class SphereCollider : public Collider
{
public:
    float radius = 0.5f;
    LAYOUT_FIELDS(radius)

protected:
    Form form() const override { return {Vec3(1, 1, 1) * (radius * 2), true}; }
};

/// A capsule along the Y axis of its object.
class CapsuleCollider : public Collider
{
public:
    float radius = 0.5f, height = 2;
    LAYOUT_FIELDS(radius, height)

protected:
    Form form() const override { return {{radius * 2, std::max(height, radius * 2), radius * 2}, true}; }
};

/// Static triangles, such as terrain and houses. Raycasts and sphere queries find them, triggers do not.
class MeshCollider : public Collider
{
public:
    Held<Mesh> mesh;
    LAYOUT_FIELDS(mesh)

    /// Acceleration structure for raycasts: a bounding volume hierarchy (BVH) of a mesh. For a large mesh, build() takes long:
    /// call it on another thread, and set `solid` before the collider is enabled.
    class Solid;
    static std::shared_ptr<const Solid> build(Held<const Mesh> mesh);
    std::shared_ptr<const Solid> solid;

    /// Returns the distance along the ray to this mesh, or `length` without a hit. Tests no other collider.
    float sight(const Ray& ray, float length) const;

protected:
    Form form() const override { return {}; }
    void enabled() override;
};

struct RayHit
{
    Ref<Collider> collider;
    Vec3 point, normal;
    float distance = 0;
};

/// Raycasts, sphere queries and triggers. Triggers are tested once per frame, before Component::updated().
class Physics
{
public:
    /// Returns the nearest hit on these layers, a bit mask as in LayerManager. Triggers count only with `alsoTriggers`.
    static std::optional<RayHit> ray(const Ray& ray, float length, int layers = ~0, bool alsoTriggers = false);
    /// Returns the nearest hit of each collider, sorted by distance.
    static std::vector<RayHit> rayAll(const Ray& ray, float length, int layers = ~0, bool alsoTriggers = false);

    /// A result of touching(): a collider that touches the sphere, and its distance from the centre. Triggers are excluded.
    /// Meshes are hollow: they do not touch a sphere inside.
    struct Touched
    {
        Ref<Collider> collider;
        float distance = 0;
    };
    static std::vector<Touched> touching(Vec3 centre, float radius, int layers);

    /// Sets whether triggers on either of these layers detect colliders on the other. By default, triggers detect all layers.
    static void setMeeting(int layer, int other, bool meet);

    /// Detects the contacts of triggers, and notifies the components. The engine calls this function once per frame.
    static void meetAll();

private:
    friend class Collider;
    friend class MeshCollider;
    struct World;
    struct Meeting;
    static World& world();
    static void tell(const Meeting& meeting, void (Component::*hook)(const Ref<Collider>&));
};
