#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

struct WalkPath
{
    enum Status { Complete, Partial, Invalid }; // Partial: the path ends at the nearest reachable point

    Status status = Invalid;
    std::vector<Vec3> corners; // from the start to the end, both included

    float length() const; // metres, ignoring differences in height
};

/// Pathfinding on a navmesh: by default, on that of the current zone.
class Navigation
{
public:
    /// Input of build(): triangles of the ground and of solid objects. build() takes long, and can run on any thread.
    struct Source
    {
        std::vector<Vec3> points;
        std::vector<uint32_t> corners; // counter-clockwise, seen from outside or above
        float lowest = -1000;          // metres; lower ground is not walkable, such as deep water
    };
    class Built;
    static std::shared_ptr<Built> build(const Source& source);
    /// Replaces the current navmesh; null removes it.
    static void use(std::shared_ptr<Built> built);
    static bool exists();
    static const std::shared_ptr<Built>& current();

    static WalkPath path(Vec3 from, Vec3 to);
    static WalkPath path(Built& ground, Vec3 from, Vec3 to);
    /// Returns the nearest walkable point, at most `within` metres away.
    static std::optional<Vec3> nearest(Vec3 point, float within = 2);
    /// Returns the end position of a movement from `from` towards `to` that stays on the navmesh and slides along walls. If
    /// there is no navmesh near `from`, returns `to`.
    static Vec3 slide(Vec3 from, Vec3 to);
    static Vec3 slide(Built& ground, Vec3 from, Vec3 to);

    /// Version number that grows whenever the navmesh changes, for example by an obstacle.
    static uint32_t version();

private:
    friend class NavObstacle;
    static void change(const Box& place);
};

/// Navmesh agent: moves its object along a path around obstacles. Walls also stop the object when other code moves it, unless
/// it is teleported by several metres.
class NavAgent : public Component
{
public:
    float radius = 0.2f, height = 1;
    float speed = 3, angularSpeed = 500, acceleration = 200; // metres and degrees per second
    float stoppingDistance = 0.00001f;
    bool isStopped = false; // stands still, but keeps its path

    /// Finds a path for the agent to `place`, or to the nearest reachable point. False if there is no navmesh near the agent or
    /// near `place`.
    bool setDestination(Vec3 place);
    Vec3 destination() const { return destination_; }
    void resetPath();
    /// Teleports the agent, and ends its path. False, without a change, if there is no walkable point nearby.
    bool warp(Vec3 place);

    bool hasPath() const { return path_.corners.size() > 1; }
    const WalkPath& path() const { return path_; } // remaining path; at its end, only the last corner
    float remainingDistance() const { return path_.length(); }
    Vec3 velocity() const { return velocity_; }

    LAYOUT_FIELDS(radius, height, speed, angularSpeed, acceleration, stoppingDistance)

protected:
    void enabled() override;
    void disabled() override;
    void updated() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Entities; }

private:
    void stayOnGround();
    void put(Vec3 place);
    void turnTo(Vec3 direction, float seconds);

    WalkPath path_;
    Vec3 destination_, velocity_;
    Vec3 place_; // position in the last frame
    uint32_t version_ = 0;
};

/// Obstacle for pathfinding: a box that can appear, move and disappear at any time.
class NavObstacle : public Component
{
public:
    Vec3 center, size{1, 1, 1};

    LAYOUT_FIELDS(center, size)

    /// Bottom corners and height.
    struct Prism
    {
        std::array<Vec3, 4> corners;
        float height = 0;
        Box bounds() const;
    };
    Prism prism() const;

protected:
    void enabled() override;
    void disabled() override;
    void afterUpdated() override;

private:
    Box covers_;
};
