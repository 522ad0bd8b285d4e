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
    ~GpuObject();

    uint32_t id = 0; // as OpenGL counts them; 0: not made yet

private:
    Kind kind_;
};
