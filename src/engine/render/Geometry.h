#pragma once

#include "engine/Math.h"

#include <vector>

/// A corner of a quad: its place, its point of the picture (0, 0 is the bottom left, 1, 1 the top right), its colour.
struct Vertex
{
    Vec2 position;
    Vec2 uv;
    Color color;
};

/// What a widget draws: four vertices for each quad, in the order bottom left, top left, top right, bottom right.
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
    void clear() { vertices.clear(); }
};
