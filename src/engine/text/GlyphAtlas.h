#pragma once

#include "engine/Math.h"
#include "engine/render/Picture.h"
#include "engine/Slots.h"

#include <string>
#include <unordered_map>

/// How a letter is drawn, besides its shape.
struct GlyphStyle
{
    int font = 0;                      // as openLetterFont() numbers them
    float size = 0;                    // in pixels
    float outline = 0;                 // in pixels: only the line around the letter, this wide; 0 for the letter itself
    bool bold = false, italic = false; // to be made from a font that has no such letters
};

/// A font file; the same number for the same one.
int openLetterFont(const std::string& file, int index);

/// A picture with letters, each drawn once for every size that it shows in. A page is never emptied: when it is full,
/// another one becomes the current one, and this one goes when nobody shows a letter of it any more.
class GlyphAtlas
{
public:
    GlyphAtlas();

    struct Glyph
    {
        Rect uv;
        // The picture's place around the pen, in pixels, up and right; empty for blanks.
        Rect place;
    };
    /// None when the page is full.
    const Glyph* find(uint32_t glyph, const GlyphStyle& form);
    /// A part of the picture that is white, for lines.
    Rect white() const { return white_; }
    const Held<Picture>& picture() const { return picture_; }

    static const Held<GlyphAtlas>& current();
    static void startNew();
    /// It is time to move to the current page.
    bool isOutdated() const;

private:
    /// Where a picture of this size goes; none when there is no room.
    bool reserve(int width, int height, int& x, int& y);

    Held<Picture> picture_;
    Rect white_;
    std::unordered_map<uint64_t, Glyph> letters_;
    // Rows from the top down; each is as high as the first letter in it.
    struct Row
    {
        int top, height, end;
    };
    std::vector<Row> rows_;
};
