/*
 * Writes generated pictures as PNG and JPEG and reads them back, first whole, then cut off,
 * overwritten or with a false size. The pictures come from a formula, so that a wrong pixel shows
 * up by comparison, and the JPEG data is made directly with libjpeg-turbo.
 */
#include "engine/render/Picture.h"
#include "../TemporaryFolder.h"
#include "engine/Files.h"

#include <gtest/gtest.h>
#include <turbojpeg.h>

namespace
{
Held<Picture> gradient(int width, int height)
{
    auto picture = std::make_shared<Picture>(width, height);
    // Red is the lowest byte and alpha the highest. In a picture 31 pixels wide, i = 33 is column
    // 2 of row 1: red 16, green 8, blue 200, alpha 33.
    for (int i = 0; i < width * height; ++i)
        picture->pixels()[i] = static_cast<uint32_t>(i % width * 8 | i / width * 8 << 8 | 200 << 16 | i % 256 << 24);
    return picture;
}

std::string jpeg(const Picture& picture)
{
    const auto writer = tjInitCompress();
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // Full quality without colour subsampling keeps the loss small enough for the comparison. The
    // library allocates the output because bytes is null, so it must be released with tjFree after
    // the copy.
    tjCompress2(writer, reinterpret_cast<const unsigned char*>(picture.pixels().data()), picture.width(), 0,
                picture.height(), TJPF_RGBA, &bytes, &size, TJSAMP_444, 100, 0);
    const std::string file(reinterpret_cast<char*>(bytes), size);
    tjFree(bytes);
    tjDestroy(writer);
    return file;
}
} // namespace

TEST(PictureTest, ReadsWhatItWrites)
{
    const TemporaryFolder folder;
    const auto picture = gradient(31, 17);
    ASSERT_TRUE(picture->savePng(folder.path / "a.png"));
    const auto png = Picture::load(folder.path / "a.png");
    ASSERT_TRUE(png);
    EXPECT_EQ(png->width(), 31);
    EXPECT_TRUE(std::ranges::equal(png->pixels(), picture->pixels()));

    const auto photo = Picture::read(jpeg(*picture), "a.jpg");
    ASSERT_TRUE(photo);
    ASSERT_EQ(photo->height(), 17);
    for (size_t i = 0; i < photo->pixels().size(); ++i) {
        // JPEG stores no alpha, so the varying alpha of the gradient comes back as opaque.
        EXPECT_EQ(photo->pixels()[i] >> 24, 255u);
        EXPECT_NEAR(photo->pixels()[i] >> 8 & 255, picture->pixels()[i] >> 8 & 255, 8);
    }
    EXPECT_FALSE(picture->savePng(folder.path / "missing" / "a.png"));
}

TEST(PictureTest, RefusesDamagedFiles)
{
    const TemporaryFolder folder;
    gradient(64, 64)->savePng(folder.path / "a.png");
    const std::string png = readFile(folder.path / "a.png"), jpg = jpeg(*gradient(64, 64));
    for (const std::string& file : {png, jpg}) {
        ASSERT_TRUE(Picture::read(file, "whole"));
        // A PNG ends with an end chunk of 12 bytes, so the loss of 20 bytes also damages the chunk
        // before it.
        for (const size_t length : {size_t{0}, size_t{2}, size_t{30}, file.size() / 2, file.size() - 20})
            EXPECT_FALSE(Picture::read(file.substr(0, length), "cut off")) << length;
        std::string changed = file;
        for (size_t i = file.size() / 2; i < file.size() / 2 + 40; ++i) changed[i] = '\xFF';
        Picture::read(changed, "changed"); // any result is fine without a read beyond the end
    }
    std::string huge = png;
    // In a PNG, the width follows 8 bytes of signature and 8 bytes of chunk length and type. Both
    // sides become 2147483647, far more pixels than could be allocated.
    huge.replace(16, 8, "\x7F\xFF\xFF\xFF\x7F\xFF\xFF\xFF", 8); // width and height
    EXPECT_FALSE(Picture::read(huge, "huge"));
    EXPECT_FALSE(Picture::load(folder.path / "missing.png"));
    EXPECT_FALSE(Picture::load(folder.path));
}
