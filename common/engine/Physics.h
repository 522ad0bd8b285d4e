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

protected:
    struct Form
    {
        Vec3 size;
        bool isRound = false; // a ball, or a capsule when it is higher than wide
        friend bool operator==(const Form&, const Form&) = default;
    };
    virtual Form form() const = 0;

    void enabled() override;
    void disabled() override;

private:
    friend class MeshCollider;
    friend class Physics;
    struct Body;

    Body* body_ = nullptr; // while it is active
};

/// A box in which the object can be hit.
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

/// Upright.
class CapsuleCollider : public Collider
{
public:
    float radius = 0.5f, height = 2;
    LAYOUT_FIELDS(radius, height)

protected:
    Form form() const override { return {{radius * 2, std::max(height, radius * 2), radius * 2}, true}; }
};

/// Triangles that never move: grounds, houses. Only rays meet them.
class MeshCollider : public Collider
{
public:
    Held<Mesh> mesh;
    LAYOUT_FIELDS(mesh)

    /// What is looked up to find the triangle that a ray hits. Large meshes take a while: any thread can build it, to be
    /// given to the collider before it becomes active.
    class Solid;
    static std::shared_ptr<const Solid> build(Held<const Mesh> mesh);
    std::shared_ptr<const Solid> solid;

    /// How far along a ray it begins, or its length. Nothing else is asked: that takes as long in a crowd as alone.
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

/// What meets what. Colliders meet each other once a frame, before the updates; rays at any time.
class Physics
{
public:
    /// The nearest thing on these layers, a mask as in LayerManager; triggers only when asked for.
    static std::optional<RayHit> ray(const Ray& ray, float length, int layers = ~0, bool alsoTriggers = false);
    /// Each collider once, the nearest first.
    static std::vector<RayHit> rayAll(const Ray& ray, float length, int layers = ~0, bool alsoTriggers = false);

    /// Whatever a ball touches on these layers, and how near to its centre. Triggers do not count, nor what surrounds all of
    /// the ball.
    struct Touched
    {
        Ref<Collider> collider;
        float distance = 0;
    };
    static std::vector<Touched> touching(Vec3 centre, float radius, int layers);

    /// Whether triggers hear of one another's layers; without a word, all do.
    static void setMeeting(int layer, int other, bool meet);

    /// The frame calls it.
    static void meetAll();

private:
    friend class Collider;
    friend class MeshCollider;
    struct World;
    struct Meeting;
    static World& world();
    static void tell(const Meeting& meeting, void (Component::*hook)(const Ref<Collider>&));
};
