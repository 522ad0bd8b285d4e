#pragma once

#include "engine/App.h"
#include "engine/render/GpuObject.h"
#include "engine/Slots.h"

#include <cstdint>
#include <map>
#include <span>
#include <vector>

/// Something that can be drawn onto widgets and models: a picture file, a page of letters, or what a camera sees.
/// It lives as long as somebody holds it.
class Picture
{
public:
    /// Transparent.
    Picture(int width, int height);
    virtual ~Picture();

    /// A PNG or JPEG file; none, with an error in the log, when it cannot be read.
    static Held<Picture> load(const std::filesystem::path& file);
    /// The same of a file's bytes; the name is for the log.
    static Held<Picture> read(std::string_view bytes, const std::string& name);
    bool savePng(const std::filesystem::path& file) const;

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

/// A picture that cameras draw into. Its pixels are on the graphics card only.
class RenderTexture : public Picture
{
public:
    RenderTexture(int width, int height);

    /// As it is now; transparent when nothing draws.
    Held<Picture> readBack() const;

private:
    friend class Renderer;
    GpuObject framebuffer_{GpuObject::Framebuffer};
};

/// What a layout names by a path in the content folder. Those who name the same file share it as long as one of them
/// holds it.
template <class T> Held<T> loadShared(const std::string& path)
{
    static std::map<std::string, std::weak_ptr<T>> known;
    std::weak_ptr<T>& entry = known[path];
    Held<T> held = entry.lock();
    if (!held) entry = held = T::load(App::contentPath() / path);
    return held;
}
