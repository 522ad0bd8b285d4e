#pragma once

#include "engine/Asset.h"
#include "engine/render/GpuObject.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

class Json;

/// Something that can be drawn onto widgets and models: a picture file, a page of letters, or what a camera sees.
/// It lives as long as somebody holds it.
class Picture : public Asset
{
public:
    /// Transparent.
    Picture(int width, int height);
    ~Picture() override;

    /// A PNG or JPEG file; none, with an error in the log, when it cannot be read.
    static Held<Picture> load(const std::string& file);
    /// The same of a file's bytes; the name is for the log.
    static Held<Picture> read(std::string_view bytes, const std::string& name);
    static Held<Picture> from(const AssetFiles& files, const std::string& path);
    bool savePng(const std::string& file) const;

    bool repeats = false; // beyond its edges it begins anew; set it before it is first drawn

    int width() const { return width_; }
    int height() const { return height_; }

    /// Red, green, blue, alpha, a byte each, from the top left. Call changed() after writing to them.
    std::span<uint32_t> pixels() { return pixels_; }
    std::span<const uint32_t> pixels() const { return pixels_; }
    void changed() { changed(0, height_); }
    /// Only these rows, counted from the top.
    void changed(int firstRow, int rowCount);

protected:
    struct WithoutPixels
    {
    };
    Picture(int width, int height, WithoutPixels);

private:
    friend class Renderer;
    int width_, height_;
    std::vector<uint32_t> pixels_;
    int changedFrom_ = 0, changedTo_ = 0; // rows that the graphics card does not have yet
    GpuObject texture_{GpuObject::Texture};
};

/// Layouts name a picture by its path in the content folder.
void fromJson(const Json& json, Held<Picture>& picture);

/// A picture that cameras draw into. Its pixels are on the graphics card only.
class RenderTexture : public Picture
{
public:
    /// With depth, surfaces hide what is behind them.
    RenderTexture(int width, int height, bool hasDepth = false);
    bool hasDepth() const { return hasDepth_; }

    /// As it is now; transparent when nothing draws.
    Held<Picture> readBack() const;

private:
    friend class Renderer;
    const bool hasDepth_;
    GpuObject framebuffer_{GpuObject::Framebuffer}, depth_{GpuObject::DepthBuffer};
};
