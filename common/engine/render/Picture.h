#pragma once

#include "engine/Asset.h"
#include "engine/render/GpuObject.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

class Json;

/// An image that can be drawn on widgets and models.
class Picture : public Asset
{
public:
    /// Creates a transparent picture.
    Picture(int width, int height);
    ~Picture() override;

    /// Reads a PNG or JPEG file. Null, with an error in the log, on failure.
    static Held<Picture> load(const std::string& file);
    /// Decodes a PNG or JPEG image from memory. Null, with an error in the log, on failure; `name` identifies the image there.
    static Held<Picture> read(std::string_view bytes, const std::string& name);
    static Held<Picture> from(const AssetFiles& files, const std::string& path);
    bool savePng(const std::string& file) const;

    bool repeats = false; // texture wrapping beyond the edges; set it before the first drawing

    int width() const { return width_; }
    int height() const { return height_; }

    /// Pixels as red, green, blue, alpha, one byte each, from the top left. Call changed() after writing to them.
    std::span<uint32_t> pixels() { return pixels_; }
    std::span<const uint32_t> pixels() const { return pixels_; }
    void changed();
    /// Marks a rectangle of the picture as changed. `left` and `top` are in pixels from the top left corner.
    void changed(int left, int top, int width, int height);

protected:
    struct WithoutPixels
    {
    };
    Picture(int width, int height, WithoutPixels);

private:
    friend class Renderer;
    /// Rectangle in pixels, from the top left.
    struct Area
    {
        int left, top, right, bottom;
        int size() const { return (right - left) * (bottom - top); }
    };
    int width_, height_;
    std::vector<uint32_t> pixels_;
    std::vector<Area> changed_; // dirty rectangles: not on the GPU yet
    GpuObject texture_{GpuObject::Texture};
};

/// Loads the picture whose path `json` contains.
void fromJson(const Json& json, Held<Picture>& picture);

/// A picture that cameras draw into. Its pixels are only on the GPU.
class RenderTexture : public Picture
{
public:
    /// `hasDepth` adds a depth buffer.
    RenderTexture(int width, int height, bool hasDepth = false);
    bool hasDepth() const { return hasDepth_; }

    bool isAntiAliased = false; // multisample anti-aliasing (MSAA); set it before the first drawing

    /// Returns a copy of the pixels, read from the GPU. The copy is transparent if nothing has been drawn into the texture yet.
    Held<Picture> readBack() const;

private:
    friend class Renderer;
    const bool hasDepth_;
    GpuObject framebuffer_{GpuObject::Framebuffer}, depth_{GpuObject::Renderbuffer};
    // Only with anti-aliasing: cameras draw into these samples, which are then resolved into the texture.
    GpuObject sampleFramebuffer_{GpuObject::Framebuffer}, samples_{GpuObject::Renderbuffer};
};
