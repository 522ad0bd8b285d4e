#pragma once

#include "engine/render/Geometry.h"
#include "engine/render/GpuObject.h"

#include <vector>

/// Quads that are drawn in frame after frame: the graphics card keeps a copy of them.
class QuadBuffer
{
public:
    std::vector<Vertex> vertices; // call changed() after writing to them
    void changed() { stale_ = true; }

private:
    friend class Renderer;
    bool stale_ = true;
    GpuObject buffer_{GpuObject::Buffer};
};
