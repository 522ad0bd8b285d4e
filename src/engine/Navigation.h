#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

#include <span>

struct WalkPath
{
    enum Status { Complete, Partial, Invalid }; // Partial: it ends as near as one can get

    Status status = Invalid;
    std::vector<Vec3> corners; // from the start, itself included, to the end
};

/// Where one can walk in the zone. Terrain makes it; there is one at a time.
class Navigation
{
public:
    /// Of triangles that one can walk on or that stand in the way. Any thread: it takes a while.
    struct Source
    {
        std::vector<Vec3> points;
        std::vector<uint32_t> corners; // counter-clockwise, seen from outside or above
    };
    class Built;
    static std::shared_ptr<Built> build(const Source& source);
    /// From now on it is this one; none when the zone goes.
    static void use(std::shared_ptr<Built> built);
    static bool exists();

    static WalkPath path(Vec3 from, Vec3 to);
    /// The nearest place to stand on, within so many metres.
    static std::optional<Vec3> nearest(Vec3 point, float within = 2);
};

/// Walks to places by itself, round what stands in the way.
class NavAgent : public Component
{
public:
    float radius = 0.2f, height = 1;
    float speed = 3, angularSpeed = 500, acceleration = 200; // metres and degrees in a second
    float stoppingDistance = 0.00001f;
    bool isStopped = false; // it keeps its path, and stands

    /// False when it does not stand on walkable ground.
    bool setDestination(Vec3 place);
    Vec3 destination() const;
    void resetPath();
    /// Jumps there, without a path.
    bool warp(Vec3 place);
    /// By so much at once, as a stick pushes it: along the walls, and with the ground.
    void move(Vec3 offset);

    bool isOnGround() const; // the walkable one
    bool hasPath() const;
    bool isPathPending() const;
    const WalkPath& path() const;
    float remainingDistance() const;
    Vec3 velocity() const;

    LAYOUT_FIELDS(radius, height, speed, angularSpeed, acceleration, stoppingDistance)

protected:
    void enabled() override;
    void disabled() override;
    void updated() override;
    Priority priority() const override { return Priority::Entities; }
};

/// Something that nobody can walk through while it is there: a wall that rises, an NPC's stall.
class NavObstacle : public Component
{
public:
    Vec3 center, size{1, 1, 1};

    LAYOUT_FIELDS(center, size)

protected:
    void enabled() override;
    void disabled() override;
    void afterUpdated() override;
};
