#pragma once

#include "engine/Math.h"

#include <array>
#include <vector>

/// Vertex of a quad. `uv`: 0, 0 is the bottom left of the picture; 1, 1 the top right.
struct Vertex
{
    Vec2 position;
    Vec2 uv;
    Color color;
};

/// Quads to draw, with four vertices each, in order around the quad.
class Geometry
{
public:
    std::vector<Vertex> vertices;

    void addQuad(const Rect& place, const Rect& uv, Color color)
    {
        vertices.push_back({{place.x0, place.y0}, {uv.x0, uv.y0}, color});
        vertices.push_back({{place.x0, place.y1}, {uv.x0, uv.y1}, color});
        vertices.push_back({{place.x1, place.y1}, {uv.x1, uv.y1}, color});
        vertices.push_back({{place.x1, place.y0}, {uv.x1, uv.y0}, color});
    }

    /// Four coordinates, which divide a sliced sprite into three columns or three rows.
    using Lines = std::array<float, 4>;
    /// Adds the nine quads of a sliced sprite. `x`, `y`: positions; `u`, `v`: texture coordinates.
    void addNineQuads(const Lines& x, const Lines& y, const Lines& u, const Lines& v, Color color)
    {
        for (size_t i = 0; i < 3; ++i)
            for (size_t j = 0; j < 3; ++j)
                addQuad({x[i], y[j], x[i + 1], y[j + 1]}, {u[i], v[j], u[i + 1], v[j + 1]}, color);
    }

    void clear() { vertices.clear(); }
};
