#pragma once

#include "engine/render/Geometry.h"
#include "engine/render/GpuObject.h"

#include <vector>

/// Vertex buffer of quads, cached on the graphics card. changed() sets its dirty flag.
class QuadBuffer
{
public:
    std::vector<Vertex> vertices; // call changed() after writing
    void changed() { stale_ = true; }

private:
    friend class Renderer;
    bool stale_ = true;
    GpuObject buffer_{GpuObject::Buffer};
};
