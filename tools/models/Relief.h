#pragma once

#include "models/ModelWriter.h"

/// Builder for details on the front or back of a body, such as eyes, collars and straps. The details follow the body's surface
/// and have its normals.
class Relief
{
public:
    enum Side { Front, Back };

    explicit Relief(const Shape& body, Side side = Front);

    /// Returns the point on the body's surface at `p`, raised by `lift` metres. Throws if there is no body at `p`.
    Point at(Vec2 p, Color color, float lift) const;
    /// Creates a surface that covers the polygon `edge`, as a fan of triangles around its centre. Each point of `edge` must be
    /// visible from the centre. The points must be in counter-clockwise order, with X to the right and Y up.
    Shape patch(const std::vector<Vec2>& edge, Color color, float lift, std::optional<Color> middle = {}) const;
    Shape oval(Vec2 centre, Vec2 radius, Color color, float lift, int corners = 8,
               std::optional<Color> middle = {}) const;
    /// Creates a strip of this width along a line.
    Shape band(const std::vector<Vec2>& line, float width, Color color, float lift) const;

private:
    Surface body_;
    float sign_;
};
