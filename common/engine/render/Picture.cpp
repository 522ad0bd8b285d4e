/*
 * Decodes PNG and JPEG images into RGBA pixels, writes PNG files, and records which rectangles of
 * a picture have changed. Both decoders report failure by exceptions, which Picture::read() turns
 * into a log entry and null. They get their memory from newPicture(), which checks the size stated
 * in the image header before any pixels are allocated.
 */
#include "engine/render/Picture.h"

#include "engine/ContentLimits.h"
#include "engine/Files.h"
#include "engine/Log.h"

#include <bit>
#include <png.h>
#include <turbojpeg.h>

static_assert(std::endian::native == std::endian::little, "the bytes of a pixel are read and written as one number");

namespace
{
Held<Picture> newPicture(int64_t width, int64_t height)
{
    constexpr int largest = ContentLimits::largestPicture;
    // Compared as 64-bit numbers, before the casts to int below, so a huge width from a header
    // cannot wrap around.
    if (width < 1 || height < 1 || width > largest || height > largest)
        throw std::runtime_error("it is " + std::to_string(width) + " × " + std::to_string(height) + " pixels large");
    auto memory = unpackedMemory(static_cast<size_t>(width * height) * sizeof(uint32_t));
    auto picture = std::make_shared<Picture>(static_cast<int>(width), static_cast<int>(height));
    picture->memory = std::move(memory);
    return picture;
}

Held<Picture> readPng(std::string_view bytes)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, decltype(&png_image_free)> freed(&image, png_image_free);
    auto check = [&](int ok) {
        // Warnings count as failures too, so a damaged image is not returned half decoded.
        if (!ok || image.warning_or_error) throw std::runtime_error(image.message);
    };
    check(png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()));
    auto picture = newPicture(image.width, image.height);
    // Must come after the header is read, which sets the format of the file. libpng then converts
    // to four bytes per pixel, the size of an element of pixels().
    image.format = PNG_FORMAT_RGBA;
    check(png_image_finish_read(&image, nullptr, picture->pixels().data(), 0, nullptr));
    return picture;
}

Held<Picture> readJpeg(std::string_view bytes)
{
    const std::unique_ptr<void, decltype(&tjDestroy)> reader(tjInitDecompress(), tjDestroy);
    auto check = [&](int failed) {
        // TurboJPEG returns 0 on success, the reverse of libpng's convention above.
        if (failed) throw std::runtime_error(tjGetErrorStr2(reader.get()));
    };
    const auto* from = reinterpret_cast<const unsigned char*>(bytes.data());
    const auto size = static_cast<unsigned long>(bytes.size());
    int width = 0, height = 0, sampling = 0, colours = 0;
    check(tjDecompressHeader3(reader.get(), from, size, &width, &height, &sampling, &colours));
    auto picture = newPicture(width, height);
    auto* pixels = reinterpret_cast<unsigned char*>(picture->pixels().data());
    // Width 0 for a line means that lines follow each other without padding. The flag makes a
    // truncated file fail. JPEG has no transparency, so alpha becomes 255.
    check(tjDecompress2(reader.get(), from, size, pixels, width, 0, height, TJPF_RGBA, TJFLAG_STOPONWARNING));
    return picture;
}
} // namespace

// A picture has at least 1 × 1 pixels, whatever the caller asks for.
Picture::Picture(int width, int height, WithoutPixels) : width_(std::max(width, 1)), height_(std::max(height, 1)) {}

Picture::Picture(int width, int height) : Picture(width, height, WithoutPixels())
{
    // Uses the corrected sizes of the members, not the parameters. New elements are 0, which is
    // transparent.
    pixels_.resize(static_cast<size_t>(width_) * static_cast<size_t>(height_));
    changed();
}

Picture::~Picture() = default;

// One rectangle for the whole picture replaces all earlier ones.
void Picture::changed() { changed_.assign(1, {0, 0, width_, height_}); }

void Picture::changed(int left, int top, int width, int height)
{
    // Clips to the picture; a rectangle entirely outside is then empty and is ignored.
    const Area area{std::max(left, 0), std::max(top, 0), std::min(left + width, width_),
                    std::min(top + height, height_)};
    if (area.left >= area.right || area.top >= area.bottom) return;
    // Joins nearby rectangles, such as the glyphs of a word, because each upload has a fixed cost.
    constexpr int mostUnchanged = 4096; // pixels
    for (Area& other : changed_) {
        const Area both{std::min(area.left, other.left), std::min(area.top, other.top),
                        std::max(area.right, other.right), std::max(area.bottom, other.bottom)};
        // Two glyphs of 20 × 20 with a gap of 10 join: 50 × 20 = 1000 is below 800 + 4096. Two
        // small areas in opposite corners of a large picture stay separate.
        if (both.size() > area.size() + other.size() + mostUnchanged) continue;
        other = both;
        return;
    }
    changed_.push_back(area);
}

Held<Picture> Picture::load(const std::string& file)
{
    try {
        // Only errors from reading the file reach the handler below, since read() handles those of
        // decoding.
        return read(readFile(file), file);
    } catch (const std::system_error& error) {
        Log::error(std::string("no picture: ") + error.what());
        return nullptr;
    }
}

Held<Picture> Picture::read(std::string_view bytes, const std::string& name)
{
    try {
        // JPEG data begins with these two bytes. Everything else goes to libpng, which reports an
        // error if it is not a PNG.
        return bytes.starts_with("\xFF\xD8") ? readJpeg(bytes) : readPng(bytes);
    } catch (const std::runtime_error& error) {
        Log::error("cannot read the picture " + name + ": " + error.what());
        return nullptr;
    }
}

Held<Picture> Picture::from(const AssetFiles& files, const std::string& path)
{
    const auto bytes = files(path);
    // Without bytes, the result is null and nothing is logged here.
    return bytes ? read(*bytes, path) : nullptr;
}

bool Picture::savePng(const std::string& file) const
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<uint32_t>(width_);
    image.height = static_cast<uint32_t>(height_);
    image.format = PNG_FORMAT_RGBA;
    // A RenderTexture has no pixels in memory, so saving it directly fails; save the result of
    // readBack() instead.
    if (!pixels_.empty() && png_image_write_to_file(&image, file.c_str(), 0, pixels_.data(), 0, nullptr)) return true;
    Log::error("cannot write the picture " + file + ": " + (pixels_.empty() ? "no pixels" : image.message));
    return false;
}

// ---- Render textures

RenderTexture::RenderTexture(int width, int height, bool hasDepth)
    : Picture(width, height, WithoutPixels()), hasDepth_(hasDepth)
{
}
