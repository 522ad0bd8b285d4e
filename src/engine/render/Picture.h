#pragma once

#include "engine/Slots.h"

#include <atomic>
#include <cstdint>
#include <filesystem>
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
    bool savePng(const std::filesystem::path& file) const;

    int width() const { return width_; }
    int height() const { return height_; }

    /// Red, green, blue, alpha, a byte each, from the top left. Call changed() after writing to them.
    std::span<uint32_t> pixels() { return pixels_; }
    std::span<const uint32_t> pixels() const { return pixels_; }
    void changed() { ++version_; }

private:
    friend class Renderer;
    int width_, height_;
    std::vector<uint32_t> pixels_;
    uint32_t version_ = 1;
    // What the renderer knows of it.
    uint32_t texture_ = 0, uploaded_ = 0;
};
