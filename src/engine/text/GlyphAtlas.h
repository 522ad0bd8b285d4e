#pragma once

#include "engine/Math.h"
#include "engine/render/Picture.h"
#include "engine/Slots.h"

#include <string>
#include <unordered_map>

/// Style of a glyph in the atlas.
struct GlyphStyle
{
    int font = 0;                      // number from openLetterFont()
    float size = 0;                    // in pixels
    float outline = 0;                 // width in pixels of an outline without the glyph; 0: the glyph itself
    bool bold = false, italic = false; // synthesized, for fonts without such a face
};

/// Returns the number of a font for GlyphStyle::font. The first call for a font opens its file; `index` selects the font in a
/// file with several.
int openLetterFont(const std::string& file, int index);

/// Glyph atlas (font cache): a picture with the glyphs that labels use, separately for each size and style. A full atlas is
/// replaced by a new one, and freed when no label uses it any more.
class GlyphAtlas
{
public:
    GlyphAtlas();

    struct Glyph
    {
        Rect uv;
        // Picture relative to the pen position, in pixels; empty for blanks.
        Rect place;
    };
    /// Returns a glyph, and draws it into the atlas at its first use. Null if there is no room for it.
    const Glyph* find(uint32_t glyph, const GlyphStyle& form);
    /// Returns the texture coordinates of a white point of the picture, for drawing underlines and strikethroughs.
    Rect white() const { return white_; }
    const Held<Picture>& picture() const { return picture_; }

    static const Held<GlyphAtlas>& current();
    static void startNew();
    /// Whether labels should move to the current atlas.
    bool isOutdated() const;

private:
    /// Allocates a rectangle. False if there is no room.
    bool reserve(int width, int height, int& x, int& y);

    Held<Picture> picture_;
    Rect white_;
    std::unordered_map<uint64_t, Glyph> letters_;
    // Rows from the top down, as high as their first glyph.
    struct Row
    {
        int top, height, end;
    };
    std::vector<Row> rows_;
};
