/*
 * Moves the main camera along a closed spline through the views: start lifts them above the
 * ground, and updated advances place_, whose whole part picks the segment and whose fraction the
 * point on it.
 */
#include "world/ZoneFlight.h"

#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Light.h"
#include "engine/Physics.h"
#include "engine/Time.h"

namespace
{
COMPONENT(ZoneFlight)

Vec3 overGround(Vec3 place)
{
    // The ray covers heights from 1000 down to -1000. Where it hits nothing, the given height is
    // taken as absolute.
    const auto ground = Physics::ray({{place.x, 1000, place.z}, {0, -1, 0}}, 2000, 1);
    return ground ? ground->point + Vec3(0, place.y, 0) : place;
}

/// Catmull-Rom spline from b to c, with the neighbours a and d.
Vec3 bend(Vec3 a, Vec3 b, Vec3 c, Vec3 d, float t)
{
    const float t2 = t * t, t3 = t2 * t;
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) * 0.5f;
}
} // namespace

void ZoneFlight::start(size_t view)
{
    for (const View& each : views) inWorld_.push_back({overGround(each.from), overGround(each.to)});
    if (inWorld_.empty()) return;
    const auto camera = object()->getOrAdd<Camera>();
    camera->isMain = true;
    camera->background = Atmosphere::current().fog;
    place_ = static_cast<double>(view % views.size());
    look();
}

void ZoneFlight::updated()
{
    if (inWorld_.empty()) return;
    place_ += Time::step() / secondsBetween;
    look();
}

void ZoneFlight::look()
{
    const auto passed = static_cast<size_t>(place_);
    const float t = static_cast<float>(place_ - static_cast<double>(passed));
    auto at = [&](Vec3 View::*part) {
        // With 4 views and passed = 0, i from 0 to 3 gives views 3, 0, 1, 2. Adding the size keeps
        // the unsigned 0 - 1 from wrapping.
        auto view = [&](size_t i) { return inWorld_[(passed + inWorld_.size() + i - 1) % inWorld_.size()].*part; };
        return bend(view(0), view(1), view(2), view(3), t);
    };
    const Vec3 from = at(&View::from);
    object()->setWorldPosition(from);
    object()->setWorldRotation(Quat::looking(at(&View::to) - from));
}
