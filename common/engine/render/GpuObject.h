#pragma once

#include <cstdint>

/// Something that the graphics card keeps for its holder: a texture, a buffer, a framebuffer. It goes with its holder,
/// whichever thread that happens on.
class GpuObject
{
public:
    enum Kind { Texture, Buffer, Framebuffer, DepthBuffer };

    explicit GpuObject(Kind kind) : kind_(kind) {}
    GpuObject(const GpuObject&) = delete;
    GpuObject& operator=(const GpuObject&) = delete;
    ~GpuObject()
    {
        if (id) free(kind_, id);
    }

    uint32_t id = 0; // as OpenGL counts them; 0: not made yet
    /// Takes it back. Who draws sets it; without one, nothing is ever made.
    inline static void (*free)(Kind kind, uint32_t id) = nullptr;

private:
    Kind kind_;
};
