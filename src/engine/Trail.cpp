/*
 * Draws a ribbon through the places where the object has recently been. afterUpdated() records
 * points at the front of `points_` and drops those older than `life` from its back; face() then
 * builds one quad between each two neighbours, turned towards the eye. Width and colour follow
 * from the age of a point, not from its distance.
 */
#include "engine/Trail.h"

#include "engine/Curve.h"
#include "engine/LayoutBuilder.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"

namespace
{
COMPONENT(Trail)

constexpr float shortest = 0.02f; // minimum metres between two points

/// Returns a picture of the ribbon's cross-section, transparent towards both edges.
Held<Picture> drawBand()
{
    constexpr int height = 32;
    const auto picture = std::make_shared<Picture>(1, height);
    for (int y = 0; y < height; ++y) {
        const float far = (static_cast<float>(y) + 0.5f) / height * 2 - 1;
        // White, with the alpha in the top byte. It falls with the square of the distance from the
        // middle: rows 15 and 16 get 254, the outermost rows 15.
        picture->pixels()[static_cast<size_t>(y)] = static_cast<uint32_t>((1 - far * far) * 255) << 24 | 0xFFFFFF;
    }
    picture->changed();
    return picture;
}
} // namespace

void Trail::enabled()
{
    // Otherwise a ribbon could stretch from the place of the last deactivation to the new one.
    points_.clear();
    show();
}

void Trail::disabled() { hide(); }
int Trail::layer() const { return object()->layer; }

void Trail::afterUpdated()
{
    if (const auto skeleton = object()->getAbove<Skeleton>()) skeleton->show(); // the object may be attached to a bone
    const double now = Time::game();
    const Vec3 place = object()->worldPosition();
    // An object at rest adds no points, so its ribbon ages and vanishes.
    if (points_.empty() || (points_.front().place - place).length() > shortest) points_.push_front({place, now});
    while (!points_.empty() && now - points_.back().born > life) points_.pop_back();
}

void Trail::face(Mesh& mesh, const Eye& eye)
{
    if (points_.size() < 2) return;
    static const Held<Picture> band = drawBand();
    mesh.picture = band;
    const double now = Time::game();
    struct Edge
    {
        Vec3 left, right;
        Color color;
        float far;
    };
    auto edge = [&](size_t i) {
        // Direction towards the newer neighbour. The newest point has none and uses the direction
        // from the second, which is why face() needs two points.
        const Vec3 place = points_[i].place, along = points_[i > 0 ? i - 1 : 0].place - points_[i > 0 ? i : 1].place;
        const float far = std::min(static_cast<float>(now - points_[i].born) / life, 1.0f);
        // At right angles to both the path and the line of sight, so the ribbon shows its full
        // width to the eye.
        const Vec3 side = cross(along, eye.place - place).normalized() * (lerp(startWidth, endWidth, far) / 2);
        return Edge{place - side, place + side, during(colors, far, Color()), far};
    };
    Edge from = edge(0);
    for (size_t i = 1; i < points_.size(); ++i) {
        const Edge to = edge(i);
        addQuad(mesh, {from.left, from.right, to.right, to.left}, {from.far, 0, to.far, 1}, from.color);
        from = to;
    }
}
