#pragma once

#include <cstdint>

/// Owner of an OpenGL object, such as a texture or a buffer. The destructor can run on any thread; the renderer then frees the
/// OpenGL object.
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
