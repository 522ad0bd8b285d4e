#pragma once

#include <cstdint>

/// An OpenGL object (texture, buffer, framebuffer) that is freed with its holder, on whichever thread that happens.
class GpuObject
{
public:
    enum Kind { Texture, Buffer, Framebuffer, Renderbuffer };

    explicit GpuObject(Kind kind) : kind_(kind) {}
    GpuObject(const GpuObject&) = delete;
    GpuObject& operator=(const GpuObject&) = delete;
    ~GpuObject()
    {
        if (id) free(kind_, id);
    }

    uint32_t id = 0; // OpenGL name; 0: not created yet
    /// Frees an OpenGL object. The renderer sets this function; without a renderer, no objects are created.
    inline static void (*free)(Kind kind, uint32_t id) = nullptr;

private:
    Kind kind_;
};
