/*
 * Lays details onto a body as seen along the z axis, from the front or from the back. The lookup
 * `at` finds the outermost surface point for an x and y; `patch` and `band` call it for the
 * corners of their triangles, and `oval` makes an outline for `patch`. On the back, `at` returns
 * normals that point into the body, which `patch` and `band` undo by reversing the finished shape.
 */
#include "models/Relief.h"

#include <stdexcept>

Relief::Relief(const Shape& body, Side side) : body_(body), sign_(side == Front ? 1.0f : -1.0f) {}

Point Relief::at(Vec2 p, Color color, float lift) const
{
    Point found{{p.x, p.y, -1e3f}, color, {}};
    for (size_t i = 0; i < body_.corners.size(); i += 3) {
        const std::array corners{&body_.vertices[body_.corners[i]], &body_.vertices[body_.corners[i + 1]],
                                 &body_.vertices[body_.corners[i + 2]]};
        auto area = [&](Vec3 a, Vec3 b) { return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x); };
        // Each value is twice the signed area between `p` and the side opposite a corner. Divided
        // by their sum, it gives that corner's share, whichever way the triangle is wound.
        std::array shares{area(corners[1]->at, corners[2]->at), area(corners[2]->at, corners[0]->at),
                          area(corners[0]->at, corners[1]->at)};
        const float all = shares[0] + shares[1] + shares[2];
        // Seen edge-on, a triangle has no area, and the shares would be divided by zero.
        if (std::abs(all) < 1e-9f) continue;
        Point here{{}, color, {}};
        bool isInside = true;
        for (size_t c = 0; c < 3; ++c) {
            const float share = shares[c] / all;
            // The small tolerance keeps a point on a shared edge from falling between two
            // triangles.
            isInside &= share > -1e-3f;
            here.at += corners[c]->at * share;
            here.normal += corners[c]->normal * share;
            for (const auto& [bone, weight] : corners[c]->weights)
                if (weight * share > 0.01f) here.weights[bone] += weight * share;
        }
        if (isInside && here.normal.z * sign_ > 0 && here.at.z * sign_ > found.at.z) { // ignores the lining
            found = here;
            // During the search, z is stored times the sign, so the largest value is the outermost
            // on both sides. It is restored after the loop.
            found.at.z *= sign_;
        }
    }
    if (found.at.z < -100)
        throw std::runtime_error("no body below " + std::to_string(p.x) + ", " + std::to_string(p.y));
    found.at.z *= sign_;
    found.normal = found.normal.normalized();
    found.at += found.normal * lift;
    found.normal = found.normal * sign_; // on the back, the whole relief is reversed
    return found;
}

Shape Relief::patch(const std::vector<Vec2>& edge, Color color, float lift, std::optional<Color> middle) const
{
    Vec2 centre;
    for (const Vec2 p : edge) centre = centre + p * (1 / static_cast<float>(edge.size()));
    Shape made;
    for (size_t i = 0; i < edge.size(); ++i)
        made.triangle(at(centre, middle.value_or(color), lift), at(edge[i], color, lift),
                      at(edge[(i + 1) % edge.size()], color, lift));
    return sign_ > 0 ? made : made.reversed();
}

Shape Relief::oval(Vec2 centre, Vec2 radius, Color color, float lift, int corners, std::optional<Color> middle) const
{
    std::vector<Vec2> edge;
    for (int i = 0; i < corners; ++i) {
        const float angle = (static_cast<float>(i) + 0.5f) / static_cast<float>(corners) * 6.2831853f;
        edge.push_back({centre.x + std::cos(angle) * radius.x, centre.y + std::sin(angle) * radius.y});
    }
    return patch(edge, color, lift, middle);
}

Shape Relief::band(const std::vector<Vec2>& line, float width, Color color, float lift) const
{
    std::vector<Vec2> points; // dense enough to follow the surface
    for (size_t i = 0; i + 1 < line.size(); ++i) {
        // A segment of 0.12 m gives lround(2.4) = 2 parts of 0.06 m.
        const int parts = std::max(1, static_cast<int>(std::lround((line[i + 1] - line[i]).length() / 0.05f)));
        for (int part = 0; part < parts; ++part)
            points.push_back(line[i] +
                             (line[i + 1] - line[i]) * (static_cast<float>(part) / static_cast<float>(parts)));
    }
    points.push_back(line.back());
    // Wide bands get a third point across, so that their middle also follows a curved body.
    const int parts = width > 0.038f ? 2 : 1;
    Shape made;
    std::vector<std::vector<Point>> rows;
    for (size_t i = 0; i < points.size(); ++i) {
        // The direction runs from the previous to the next point; an end has just one neighbour to
        // use.
        const Vec2 along = points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0];
        const Vec2 across = Vec2{-along.y, along.x} * (width / std::max(along.length(), 1e-4f));
        auto& row = rows.emplace_back();
        for (int part = 0; part <= parts; ++part)
            row.push_back(
                at(points[i] + across * (static_cast<float>(part) / static_cast<float>(parts) - 0.5f), color, lift));
    }
    for (size_t i = 0; i + 1 < rows.size(); ++i)
        for (size_t j = 0; j + 1 < rows[i].size(); ++j)
            made.quad(rows[i][j], rows[i + 1][j], rows[i + 1][j + 1], rows[i][j + 1]);
    return sign_ > 0 ? made : made.reversed();
}
