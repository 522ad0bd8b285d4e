/*
 * Rasterizes glyphs with FreeType and packs them into a 2048 x 1024 picture that serves as a
 * texture. GlyphAtlas::find() looks up a key made of glyph and style; on a miss, draw() makes a
 * bitmap, reserve() finds room for it, and the pixels are copied. Fonts must be registered with
 * openLetterFont() first, because a style names its font by the position in a list that all
 * atlases share. find() does not replace a full atlas itself: it returns null, and startNew()
 * makes another one current.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/Log.h"
#include "engine/Time.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace
{
constexpr int pageWidth = 2048, pageHeight = 1024;

struct Font
{
    std::string file;
    int index;
    FT_Face face;
};
std::vector<Font> fonts;

FT_Library library()
{
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) Log::error("FreeType cannot be initialised.");
        return made;
    }();
    return library;
}

// FreeType's 26.6 format counts in 1/64 pixel: 20 pixels become 1280.
FT_Fixed fixed(float value) { return std::lround(value * 64); }

/// Returns the cache key of a glyph and its style.
uint64_t keyOf(uint32_t glyph, const GlyphStyle& form)
{
    // The low 36 bits hold font (6), size (16), outline (12) and style (2), with the glyph above
    // them. Font numbers must stay below 64, or they run into the glyph's bits. The masks limit
    // sizes to below 1024 pixels and outlines to below 64.
    uint64_t key = glyph;
    key = key << 6 | static_cast<uint64_t>(form.font);
    key = key << 16 | (fixed(form.size) & 0xFFFF);
    key = key << 12 | (fixed(form.outline) & 0xFFF);
    return key << 2 | (form.bold ? 2 : 0) | (form.italic ? 1 : 0);
}

/// Rasterizes a glyph in shades of grey. Returns null for a blank glyph or on failure. The caller frees the bitmap.
FT_BitmapGlyph draw(uint32_t glyph, const GlyphStyle& form)
{
    const FT_Face face = fonts[form.font].face;
    // At 72 dots per inch, a point equals a pixel, so the size counts as pixels.
    if (!face || FT_Set_Char_Size(face, 0, fixed(form.size), 72, 72)) return nullptr;
    // Light hinting aligns glyphs vertically only, so that their widths match the layout.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return nullptr;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face->glyph->outline.n_points == 0) return nullptr;
    if (form.bold) FT_Outline_EmboldenXY(&face->glyph->outline, fixed(form.size / 20), fixed(form.size / 40));
    if (form.italic) {
        // In 16.16 format, 0x3500 is about 0.21: a point 10 pixels above the baseline moves 2.1
        // pixels to the right.
        const FT_Matrix slant{0x10000, 0x3500, 0, 0x10000};
        FT_Outline_Transform(&face->glyph->outline, &slant);
    }

    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face->glyph, &shape)) return nullptr;
    if (form.outline > 0) {
        static const FT_Stroker stroker = [] {
            FT_Stroker made = nullptr;
            FT_Stroker_New(library(), &made);
            return made;
        }();
        FT_Stroker_Set(stroker, fixed(form.outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_Stroke(&shape, stroker, 1);
    }
    // On success, FreeType frees the outline and puts the bitmap glyph into `shape`, hence the
    // cast below. On failure, the outline remains and must be freed here.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, 1)) {
        FT_Done_Glyph(shape);
        return nullptr;
    }
    return reinterpret_cast<FT_BitmapGlyph>(shape);
}

Held<GlyphAtlas> currentPage;
double currentSince = 0;
} // namespace

int openLetterFont(const std::string& file, int index)
{
    for (size_t i = 0; i < fonts.size(); ++i)
        if (fonts[i].file == file && fonts[i].index == index) return static_cast<int>(i);
    Font font{file, index, nullptr};
    if (FT_New_Face(library(), file.c_str(), index, &font.face)) Log::error("cannot read the font " + file);
    // A font that failed to open is also stored, with a null face: the error is logged once, and
    // draw() returns null for its glyphs.
    fonts.push_back(font);
    return static_cast<int>(fonts.size()) - 1;
}

GlyphAtlas::GlyphAtlas() : picture_(std::make_shared<Picture>(pageWidth, pageHeight))
{
    // Transparent white, because black would darken the edges of filtered glyphs.
    std::fill(picture_->pixels().begin(), picture_->pixels().end(), 0x00FFFFFF);
    int x = 0, y = 0;
    reserve(3, 3, x, y);
    for (int i = 0; i < 9; ++i) picture_->pixels()[(y + i / 3) * pageWidth + x + i % 3] = 0xFFFFFFFF;
    // The centre of the 3 x 3 block, so that filtering mixes in white neighbours only.
    const float u = (static_cast<float>(x) + 1.5f) / pageWidth, v = 1 - (static_cast<float>(y) + 1.5f) / pageHeight;
    white_ = {u, v, u, v};
}

bool GlyphAtlas::reserve(int width, int height, int& x, int& y)
{
    constexpr int gap = 1;
    Row* best = nullptr;
    int top = 0;
    for (Row& row : rows_) {
        top = row.top + row.height + gap;
        if (row.height >= height && row.end + width <= pageWidth && (!best || row.height < best->height)) best = &row;
    }
    // A glyph much lower than the row would waste room: start a new row if possible.
    if (!best || best->height > height + height / 4 + 2) {
        // Heights are rounded up to multiples of 4, so that similar glyphs can share the row: 18
        // gives 20. Without space for a new row, a much higher `best` is still used.
        const int rounded = (height + 3) / 4 * 4;
        if (top + rounded <= pageHeight) best = &rows_.emplace_back(Row{top, rounded, 0});
    }
    if (!best || width > pageWidth) return false;
    x = best->end;
    y = best->top;
    best->end += width + gap;
    return true;
}

const GlyphAtlas::Glyph* GlyphAtlas::find(uint32_t glyph, const GlyphStyle& form)
{
    const uint64_t key = keyOf(glyph, form);
    // The returned pointer stays valid as the map grows, because rehashing does not move its
    // elements.
    if (const auto known = letters_.find(key); known != letters_.end()) return &known->second;

    Glyph letter;
    if (const FT_BitmapGlyph drawn = draw(glyph, form)) {
        const auto& bitmap = drawn->bitmap;
        const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
        int x = 0, y = 0;
        const bool fits = reserve(width, height, x, y);
        if (fits) {
            uint32_t* to = picture_->pixels().data() + y * pageWidth + x;
            const unsigned char* from = bitmap.buffer;
            for (int row = 0; row < height; ++row, to += pageWidth, from += bitmap.pitch)
                for (int i = 0; i < width; ++i) to[i] = static_cast<uint32_t>(from[i]) << 24 | 0xFFFFFF;
            picture_->changed(x, y, width, height);
            const auto u = [](int x) { return static_cast<float>(x) / pageWidth; };
            const auto v = [](int y) { return 1 - static_cast<float>(y) / pageHeight; };
            letter.uv = {u(x), v(y + height), u(x + width), v(y)};
            const auto left = static_cast<float>(drawn->left), top = static_cast<float>(drawn->top);
            // `top` counts up from the baseline: a bitmap 10 pixels high with top 8 reaches from
            // -2 to 8.
            letter.place = {left, top - static_cast<float>(height), left + static_cast<float>(width), top};
        }
        FT_Done_Glyph(&drawn->root);
        // Not cached, unlike a blank glyph, whose empty entry saves drawing it again.
        if (!fits) return nullptr;
    }
    return &letters_.emplace(key, letter).first->second;
}

const Held<GlyphAtlas>& GlyphAtlas::current()
{
    if (!currentPage) startNew();
    return currentPage;
}

void GlyphAtlas::startNew()
{
    currentPage = std::make_shared<GlyphAtlas>();
    currentSince = Time::real();
}

bool GlyphAtlas::isOutdated() const
{
    // The delay prevents labels from moving back and forth when their glyphs do not fit into one atlas.
    constexpr double pause = 10;
    // The time counts from the start of the current atlas, so each startNew() delays the move
    // again.
    return this != currentPage.get() && Time::real() - currentSince > pause;
}
