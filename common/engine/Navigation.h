#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

struct WalkPath
{
    enum Status { Complete, Partial, Invalid }; // Partial: it ends as near as one can get

    Status status = Invalid;
    std::vector<Vec3> corners; // from the start, itself included, to the end

    float length() const; // on the map: hills do not count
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
        float lowest = -1000;          // below this nobody stands: deep water
    };
    class Built;
    static std::shared_ptr<Built> build(const Source& source);
    /// From now on it is this one; none when the zone goes.
    static void use(std::shared_ptr<Built> built);
    static bool exists();
    static const std::shared_ptr<Built>& current();

    static WalkPath path(Vec3 from, Vec3 to);
    static WalkPath path(Built& ground, Vec3 from, Vec3 to);
    /// The nearest place to stand on, within so many metres.
    static std::optional<Vec3> nearest(Vec3 point, float within = 2);
    /// Where somebody comes to who steps so far at once: no farther than to the next wall.
    static Vec3 slide(Vec3 from, Vec3 to);
    static Vec3 slide(Built& ground, Vec3 from, Vec3 to);

    /// Grows whenever something stands in the way that did not, or no longer does.
    static uint32_t version();

private:
    friend class NavObstacle;
    static void change(const Box& place);
};

/// Walks to places by itself, round what stands in the way. Whoever else moves its object comes no farther than to the
/// next wall, unless he puts it down several metres away.
class NavAgent : public Component
{
public:
    float radius = 0.2f, height = 1;
    float speed = 3, angularSpeed = 500, acceleration = 200; // metres and degrees in a second
    float stoppingDistance = 0.00001f;
    bool isStopped = false; // it keeps its path, and stands

    /// The path is there at once. False when there is none.
    bool setDestination(Vec3 place);
    Vec3 destination() const { return destination_; }
    void resetPath();
    /// Jumps there, without a path. False when one cannot stand near it: it stays where it is.
    bool warp(Vec3 place);

    bool hasPath() const { return path_.corners.size() > 1; }
    const WalkPath& path() const { return path_; } // the rest of it; at its end, that alone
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
    Vec3 place_; // where it was last
    uint32_t version_ = 0;
};

/// Something that nobody can walk through while it is there: a wall that rises, an NPC's stall.
class NavObstacle : public Component
{
public:
    Vec3 center, size{1, 1, 1};

    LAYOUT_FIELDS(center, size)

    /// Its corners at the bottom, and how high it is.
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
