/*
 * Builds triangle meshes from a few parameters and returns changed copies of them. The builders
 * add their faces through `triangle`, which drops those without area, so a ring or a quad may
 * shrink to a tip. `skin` connects rings of points with quads; `ball` and `tube` call it for a
 * simple form and then move the points with `changed`. Bone weights come from a `Hold`, either
 * while points are made or later through `heldBy`.
 */
#include "models/Shape.h"

#include <random>

namespace
{
constexpr float pi = 3.14159265f;

void add(Weights& weights, std::string name, float share, float side)
{
    // Skipping empty names and zero shares leaves a default hold without weights, as a rigid mesh
    // needs.
    if (name.empty() || share <= 0) return;
    if (name.back() != '~') {
        weights[name] += share;
        return;
    }
    name.pop_back();
    // Blends near the middle: side 0 gives each bone half, 0.2 gives R 0.78 and L 0.22, and from
    // about 0.36 on, R takes all.
    const float right = std::clamp(side * 1.4f + 0.5f, 0.0f, 1.0f);
    if (right > 0) weights[name + "R"] += share * right;
    if (right < 1) weights[name + "L"] += share * (1 - right);
}
} // namespace

Weights Hold::at(float side) const
{
    Weights weights;
    add(weights, bone, 1 - share, side);
    add(weights, other, share, side);
    return weights;
}

Vec3 Triangle::normal() const
{
    return cross((points[1].at - points[0].at) * 100, (points[2].at - points[0].at) * 100).normalized();
}

// ---- Shape

Shape& Shape::operator+=(const Shape& other)
{
    const std::vector<Triangle> added = other.triangles; // a copy, because `other` may be this shape
    triangles.insert(triangles.end(), added.begin(), added.end());
    return *this;
}

void Shape::triangle(const Point& a, const Point& b, const Point& c)
{
    // The length is twice the area. Where two corners of a quad coincide at a tip, this drops the
    // empty half.
    if (cross(b.at - a.at, c.at - a.at).length() > 1e-9f) triangles.push_back({{a, b, c}});
}

void Shape::quad(const Point& a, const Point& b, const Point& c, const Point& d)
{
    // Splits along the shorter diagonal, which gives fewer dents.
    if ((a.at - c.at).length() <= (b.at - d.at).length() + 1e-4f) {
        triangle(a, b, c);
        triangle(a, c, d);
    } else {
        triangle(a, b, d);
        triangle(b, c, d);
    }
}

// Calls `change` for each corner of each triangle, so a point shared by several triangles is
// passed several times. It must be moved equally each time, or gaps open.
Shape Shape::changed(const std::function<void(Point&)>& change) const
{
    Shape made = *this;
    for (Triangle& triangle : made.triangles)
        for (Point& point : triangle.points) change(point);
    return made;
}

Shape Shape::moved(Vec3 by) const
{
    return changed([&](Point& p) { p.at += by; });
}

Shape Shape::turned(Vec3 degrees) const
{
    const Quat turn = Quat::euler(degrees);
    return changed([&](Point& p) {
        p.at = turn * p.at;
        p.normal = turn * p.normal;
    });
}

Shape Shape::scaled(Vec3 by) const
{
    const bool isMirrored = by.x * by.y * by.z < 0;
    const Shape made = changed([&](Point& p) {
        p.at = p.at * by;
        // Normals need the inverse factors to stay perpendicular, so no factor may be 0. For a
        // mirrored shape the sign is flipped here because `reversed` flips it again.
        p.normal = (p.normal * Vec3(1 / by.x, 1 / by.y, 1 / by.z)).normalized() * (isMirrored ? -1.0f : 1.0f);
    });
    return isMirrored ? made.reversed() : made;
}

Shape Shape::mirrored() const
{
    return scaled({-1, 1, 1}).changed([](Point& p) {
        Weights weights;
        for (const auto& [name, share] : p.weights) {
            std::string bone = name;
            // ArmR becomes ArmL; names without a final L or R, such as Chest, stay.
            if (bone.back() == 'L')
                bone.back() = 'R';
            else if (bone.back() == 'R')
                bone.back() = 'L';
            weights[bone] = share;
        }
        p.weights = weights;
    });
}

Shape Shape::reversed() const
{
    Shape made = *this;
    for (Triangle& triangle : made.triangles) {
        std::swap(triangle.points[1], triangle.points[2]);
        for (Point& point : triangle.points) point.normal = -point.normal;
    }
    return made;
}

Shape Shape::heldBy(const Hold& hold) const
{
    // Only the sign of x counts here, so a '~' bone gets no blend near the middle, unlike in
    // `skin`.
    return changed([&](Point& p) { p.weights = hold.at(p.at.x > 0 ? 1.0f : -1.0f); });
}

Shape Shape::rounded(float degrees) const
{
    Shape made = *this;
    for (Triangle& triangle : made.triangles) triangle.round = degrees;
    return made;
}

Shape Shape::shining() const
{
    Shape made = *this;
    for (Triangle& triangle : made.triangles) triangle.shines = true;
    return made;
}

Shape Shape::colored(Color color) const
{
    return changed([&](Point& p) { p.color = color; });
}

Shape Shape::coloredBelow(float height, Color color) const
{
    Shape made = *this;
    // Compares the average height of the corners, so whole triangles change colour and the border
    // stays sharp.
    for (Triangle& triangle : made.triangles)
        if (triangle.points[0].at.y + triangle.points[1].at.y + triangle.points[2].at.y < height * 3)
            for (Point& point : triangle.points) point.color = color;
    return made;
}

Shape Shape::fading(float bottom, float top, Color color) const
{
    // At `bottom` and lower the new colour is full, and from `top` up the old one is kept. The two
    // heights must differ, since their difference is the divisor.
    return changed(
        [&](Point& p) { p.color = lerp(color, p.color, std::clamp((p.at.y - bottom) / (top - bottom), 0.0f, 1.0f)); });
}

Shape Shape::speckled(float amount, unsigned seed) const
{
    std::mt19937 random(seed);
    Shape made = *this;
    for (Triangle& triangle : made.triangles) {
        // An amount of 0.1 gives factors from 0.9 to just under 1.1, one for the whole triangle.
        const float k = 1 + (static_cast<float>(random() % 2000) / 1000 - 1) * amount;
        for (Point& point : triangle.points) point.color = point.color * Color{k, k, k, 1};
    }
    return made;
}

// ---- Primitives

Shape skin(Axis axis, const std::vector<Ring>& rings, const Skin& style)
{
    std::vector<std::vector<Point>> rows;
    Hold hold;
    for (const Ring& ring : rings) {
        if (*ring.hold.bone) hold = ring.hold;
        auto& row = rows.emplace_back();
        for (int i = 0; i < style.sides; ++i) {
            // Rotated by half a side, so that a face and not an edge points ahead.
            const float angle = (static_cast<float>(i) + 0.5f) / static_cast<float>(style.sides) * 2 * pi;
            // With `square` at 1 the power is 0.25, which pushes a point at 45 degrees from 0.71
            // out to 0.92 on both axes.
            const float power = 1 - style.square * 0.75f;
            auto bent = [&](float part) { return std::copysign(std::pow(std::abs(part), power), part); };
            const float side = bent(std::sin(angle)), ahead = bent(std::cos(angle));
            const float x = ring.x + side * ring.width, y = ring.y + ahead * ring.depth;
            Point point{axis == Axis::Up ? Vec3(x, ring.at, y) : Vec3(x, y, ring.at), style.color, {}};
            // Rings around x = 0 pass a gradual side, which blends '~' bones across the middle.
            // For other rings, the sign of x decides.
            point.weights = hold.at(ring.width > 0 && std::abs(ring.x) < 0.01f ? side : x > 0 ? 1.0f : -1.0f);
            row.push_back(point);
        }
    }
    // Rings can be in ascending or descending order.
    const bool turned = (rings.back().at < rings.front().at) != (axis == Axis::Ahead);
    Shape made;
    const size_t sides = rows[0].size();
    for (size_t i = 0; i + 1 < rows.size(); ++i) {
        Shape part;
        for (size_t j = 0; j < sides; ++j) {
            const size_t next = (j + 1) % sides;
            part.quad(rows[i][j], rows[i][next], rows[i + 1][next], rows[i + 1][j]);
        }
        // A ring's colour covers the section up to the next ring and isn't carried further, unlike
        // the hold.
        made += part.colored(rings[i].color.value_or(style.color));
    }
    auto close = [&](const std::vector<Point>& row, bool start) {
        Shape lid;
        // In a tip all points coincide, so the lid vanishes in `triangle`.
        for (size_t j = 1; j + 1 < sides; ++j) lid.triangle(row[0], row[j], row[j + 1]);
        made +=
            (start ? lid.reversed() : lid).colored((start ? rings.front() : rings.back()).color.value_or(style.color));
    };
    if (style.ends == Ends::Closed || style.ends == Ends::ClosedStart) close(rows.front(), true);
    if (style.ends == Ends::Closed || style.ends == Ends::ClosedEnd) close(rows.back(), false);
    // Neighbouring sides meet at 360 / sides degrees: 6 sides bend by 60, so the limit becomes 68
    // and they look round. With 5 sides, the default of 50 leaves the edges of 72 sharp.
    if (sides > 5) made = made.rounded(std::max(50.0f, 360 / static_cast<float>(sides) + 8));
    return turned ? made.reversed() : made;
}

Shape box(Vec3 low, Vec3 high, Color color)
{
    // Bits 1, 2 and 4 of the number choose the high x, y and z, so corner 5 is high, low, high.
    auto at = [&](int corner) {
        return Point{
            {corner & 1 ? high.x : low.x, corner & 2 ? high.y : low.y, corner & 4 ? high.z : low.z}, color, {}};
    };
    Shape made;
    for (const auto& [a, b, c, d] :
         {std::array{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 4, 6, 2}, {1, 3, 7, 5}, {0, 1, 5, 4}, {2, 6, 7, 3}})
        made.quad(at(a), at(b), at(c), at(d));
    return made.rounded(0);
}

Shape bar(Vec3 from, Vec3 to, float width, float height, Color color)
{
    const Vec3 along = (to - from).normalized();
    // For an upright bar the cross product would be close to zero, so x is used instead.
    const Vec3 across = (std::abs(along.y) > 0.99f ? Vec3(1, 0, 0) : cross({0, 1, 0}, along)).normalized();
    const Vec3 up = cross(along, across);
    return box({-width / 2, -height / 2, 0}, {width / 2, height / 2, (to - from).length()}, color)
        .changed([&](Point& p) { p.at = from + across * p.at.x + up * p.at.y + along * p.at.z; });
}

Shape ball(Vec3 centre, Vec3 radius, Color color, int sides, int rings, float uneven, unsigned seed)
{
    std::vector<Ring> all;
    for (int i = 0; i <= rings; ++i) {
        const float angle = (static_cast<float>(i) / static_cast<float>(rings) - 0.5f) * pi;
        // The cosine at the poles isn't exactly 0 in floats. Setting it makes the end rings true
        // tips, so the open skin has no holes.
        const float wide = i == 0 || i == rings ? 0 : std::cos(angle);
        all.push_back({std::sin(angle) * radius.y, 0, 0, wide * radius.x, wide * radius.z});
    }
    std::map<std::array<int, 3>, float> pushes; // equal for all triangles at a point
    std::mt19937 random(seed);
    return skin(Axis::Up, all, {.color = color, .sides = sides}).changed([&](Point& p) {
        // The key is the position in steps of 0.1 mm. Without shared pushes, neighbouring
        // triangles would come apart.
        const std::array key{static_cast<int>(std::lround(p.at.x * 1e4f)), static_cast<int>(std::lround(p.at.y * 1e4f)),
                             static_cast<int>(std::lround(p.at.z * 1e4f))};
        auto found = pushes.find(key);
        if (found == pushes.end())
            found = pushes.emplace(key, (static_cast<float>(random() % 2000) / 1000 - 1) * uneven).first;
        p.at = centre + p.at * (1 + found->second);
    });
}

Shape strip(const std::vector<Step>& steps, Vec3 across, Color color)
{
    Shape made;
    Hold hold;
    std::vector<std::array<Point, 2>> rows;
    for (const Step& step : steps) {
        if (*step.hold.bone) hold = step.hold;
        const Vec3 half = across * (step.width / 2);
        const Weights weights = hold.at(step.at.x > 0 ? 1.0f : -1.0f);
        rows.push_back({Point{step.at - half, color, weights}, {step.at + half, color, weights}});
    }
    for (size_t i = 0; i + 1 < rows.size(); ++i) made.quad(rows[i][0], rows[i][1], rows[i + 1][1], rows[i + 1][0]);
    return made;
}

Shape tube(const std::vector<Step>& steps, Color color, int sides, Ends ends)
{
    std::vector<Ring> rings;
    // Height stands for the index of the step until the points are placed below. The rings are
    // centred on x = 0, so a '~' bone is split around the tube itself and not by its place on the
    // body.
    for (size_t i = 0; i < steps.size(); ++i)
        rings.push_back({static_cast<float>(i), 0, 0, steps[i].width / 2, steps[i].width / 2, steps[i].hold});
    Vec3 across(1, 0, 0);
    std::vector<std::array<Vec3, 2>> frames; // frame of each ring, with minimal rotation between rings
    for (size_t i = 0; i < steps.size(); ++i) {
        const Vec3 along = (steps[std::min(i + 1, steps.size() - 1)].at - steps[i ? i - 1 : 0].at).normalized();
        if (std::abs(dot(across, along)) > 0.95f) across = {0, 0, 1};
        // Removing the part along the line from the previous direction turns the frame no more
        // than the bend needs.
        across = (across - along * dot(across, along)).normalized();
        frames.push_back({across, cross(across, along)});
    }
    return skin(Axis::Up, rings, {.color = color, .ends = ends, .sides = sides}).changed([&](Point& p) {
        const auto i = static_cast<size_t>(std::lround(p.at.y));
        p.at = steps[i].at + frames[i][0] * p.at.x + frames[i][1] * p.at.z;
    });
}

Shape lock(const std::vector<Step>& steps, Vec3 out, Color color)
{
    // Triangular cross-section: two edges and a raised middle. The ends are open.
    Shape made;
    std::vector<std::array<Point, 3>> rows;
    for (size_t i = 0; i < steps.size(); ++i) {
        const Vec3 along = (steps[std::min(i + 1, steps.size() - 1)].at - steps[i ? i - 1 : 0].at).normalized();
        const Vec3 side = cross(along, out).normalized() * (steps[i].width / 2);
        // The ridge rises along the part of `out` that is perpendicular to the line, so `out` must
        // not be parallel to it. A width of 0.1 gives edges 0.05 to each side and a ridge of
        // 0.022.
        const Vec3 up = cross(side, along).normalized() * (steps[i].width * 0.22f);
        rows.push_back(
            {Point{steps[i].at - side, color, {}}, {steps[i].at + up, color, {}}, {steps[i].at + side, color, {}}});
    }
    for (size_t i = 0; i + 1 < rows.size(); ++i)
        for (size_t j = 0; j < 3; ++j)
            made.quad(rows[i][j], rows[i + 1][j], rows[i + 1][(j + 1) % 3], rows[i][(j + 1) % 3]);
    return made;
}
