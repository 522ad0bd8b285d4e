#pragma once

#include <epoxy/gl.h>

#include <cstdint>

/// Counts the bytes that are uploaded to textures, by wrapping the functions of the OpenGL loader. Needs an open Window.
class TextureUploads
{
public:
    static void count()
    {
        bytes = 0;
        if (create_) return;
        // The loader finds the functions at their first use.
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 0, 0, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        create_ = epoxy_glTexImage2D;
        change_ = epoxy_glTexSubImage2D;
        epoxy_glTexImage2D = [](GLenum target, GLint level, GLint form, GLsizei width, GLsizei height, GLint border,
                                GLenum format, GLenum type, const void* pixels) {
            if (pixels) bytes += size(width, height);
            create_(target, level, form, width, height, border, format, type, pixels);
        };
        epoxy_glTexSubImage2D = [](GLenum target, GLint level, GLint x, GLint y, GLsizei width, GLsizei height,
                                   GLenum format, GLenum type, const void* pixels) {
            bytes += size(width, height);
            change_(target, level, x, y, width, height, format, type, pixels);
        };
    }
    inline static int64_t bytes = 0;

private:
    static int64_t size(GLsizei width, GLsizei height) { return int64_t{4} * width * height; }

    inline static decltype(epoxy_glTexImage2D) create_ = nullptr;
    inline static decltype(epoxy_glTexSubImage2D) change_ = nullptr;
};
