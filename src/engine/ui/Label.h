#pragma once

#include "engine/ui/Widget.h"

#include <memory>

class GlyphAtlas;
struct TextBlock;
struct TextStyle;

/// Text label. Size, lines and character positions are up to date immediately after a change.
///
/// Markup in square brackets formats the text after it (see engine/text/Markup.h):
///
///     "[ffb249]Region[-] [url=ItemID.12][u]Jade ring[/u][/url] [sup]12:30"
class Label : public Widget
{
public:
    Label();
    ~Label() override;

    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    /// Accepts any type with ToString(), such as UserText, which escapes markup in text typed by players.
    template <class T>
        requires(!std::convertible_to<const T&, std::string_view>)
    void setText(const T& text)
    {
        setText(std::string_view(text.ToString()));
    }
    /// Callback that receives text() and returns the text to display instead.
    using Modifier = Callback<std::string(const std::string&)>;
    void setModifier(Modifier modifier);
    /// Returns the result of the modifier, or text() without one. Markup is included.
    const std::string& processedText() const;
    /// Whether markup is interpreted. Otherwise it is shown as plain text.
    bool readsMarks() const { return readsMarks_; }
    void setReadsMarks(bool reads) { reshape(readsMarks_, reads); }

    // ---- Size. The line height is the font size; spacing is added between characters, and between lines.
    int fontSize() const { return fontSize_; }
    void setFontSize(int size) { reshape(fontSize_, std::max(size, 1)); }
    int spacingX() const { return spacingX_; }
    int spacingY() const { return spacingY_; }
    void setSpacingY(int spacing) { reshape(spacingY_, spacing); }

    /// How the label fits text and widget to each other.
    /// Free: the widget takes the size of the text.
    /// Height: the widget takes the height of the text, but keeps its width, at which lines wrap.
    /// Shrink: the font size is reduced to fit the text into the widget, down to a minimum.
    /// Clamp: surplus lines are hidden.
    /// If two opposite edges of the widget are anchored, the anchors determine its size in that direction.
    MEMBER_ENUM(Overflow, int32_t, Free, Height, Shrink, Clamp)
    Overflow overflow() const { return overflow_; }
    void setOverflow(Overflow overflow) { reshape(overflow_, overflow); }
    /// Returns the font size in use. With Overflow::Shrink, it can be smaller than fontSize().
    int finalFontSize() const;
    /// Returns the size of the text, which can differ from the widget's. The height excludes lines that are hidden for lack of
    /// space.
    Vec2 printedSize() const;
    /// Resizes the widget to the size that the text has without line wrapping.
    void makePixelPerfect() override;

    // ---- Look. Markup colours replace the widget's colour; the gradient is multiplied with either, line by line.
    /// Horizontal alignment. Automatic: according to the pivot. The vertical alignment always follows the pivot.
    MEMBER_ENUM(Alignment, int32_t, Automatic, Left, Center, Right)
    Alignment alignment() const { return alignment_; }
    void setAlignment(Alignment alignment) { repaint(alignment_, alignment); }
    MEMBER_ENUM(Effect, int32_t, None, Shadow, Outline)
    Effect effect() const { return effect_; }
    void setEffect(Effect effect) { repaint(effect_, effect); }
    Color effectColor() const { return effectColor_; }
    void setEffectColor(Color color) { repaint(effectColor_, color); }
    /// Offset of the shadow to the right and down, or width of the outline, in units of the user interface.
    float effectDistance() const { return effectDistance_; }
    void setEffectDistance(float distance) { repaint(effectDistance_, distance); }
    void setGradient(Color top, Color bottom);

    // ---- Characters
    struct Character
    {
        char32_t code = 0;
        size_t at = 0; // byte offset in processedText()
        Rect box;      // in the object's space, as high as the font size
    };
    /// Returns the characters with their positions. Excludes markup, line breaks, and lines hidden for lack of space.
    std::vector<Character> characters() const;
    size_t characterCount() const;
    /// Returns the target of the link at or close to a point in the world. Empty without one.
    std::string linkAt(Vec2 worldPoint) const;
    /// Returns the rectangles of underlined text in the object's space.
    std::vector<Rect> underlines() const;
    /// Returns the character to which a quad of the last fill() belongs, as an index in characters(). An underline belongs to
    /// its first character.
    size_t characterOfQuad(size_t quad) const { return quadCharacters_.at(quad); }

    /// Draws only the first `count` characters, without changing the layout.
    void setShownCharacters(size_t count) { repaint(shownCharacters_, count); }

    LAYOUT_FIELDS((text_, "text"), (readsMarks_, "readsMarks"), (fontSize_, "fontSize"), (spacingX_, "spacingX"),
                  (spacingY_, "spacingY"), (overflow_, "overflow"), (alignment_, "alignment"), (effect_, "effect"),
                  (effectColor_, "effectColor"), (effectDistance_, "effectDistance"), (hasGradient_, "gradient"),
                  (gradientTop_, "gradientTop"), (gradientBottom_, "gradientBottom"))

    std::string_view themeName() const override { return "Label"; }
    Held<Picture> picture() const override;

protected:
    void settle() override;
    void layOut() override;
    void fill(Geometry& geometry) override;
    void enabled() override;
    void disabled() override;

private:
    template <class T> void repaint(T& member, const T& value)
    {
        if (member == value) return;
        member = value;
        markChanged();
    }
    template <class T> void reshape(T& member, const T& value)
    {
        if (member == value) return;
        member = value;
        stale_ = true;
        markChanged();
    }

    /// Returns the layout for the current text and size.
    const TextBlock& block() const;
    Vec2 startOfLine(size_t line) const;
    void layOutBlock(float width, float height);
    /// Mapping from the label to screen pixels.
    struct Raster
    {
        float scale = 1; // pixels per unit
        Vec2 toPixel;    // from the object's position to the nearest whole pixel
        friend bool operator==(const Raster&, const Raster&) = default;
    };
    Raster raster() const;
    /// Returns the runs of shown characters with the given style, as the index of the first character and the box of each run.
    /// A run lies within one line.
    std::vector<std::pair<size_t, Rect>> stretchesWith(bool TextStyle::*style) const;
    /// Adds the quads of the text, or of its shadow or outline if `effect` is set. Returns false if the glyph atlas is full.
    bool addQuads(Geometry& geometry, GlyphAtlas& page, bool effect);
    /// Adds a quad. `place` is in pixels, relative to the object.
    void addQuad(Geometry& geometry, size_t character, Rect place, const Rect& uv, bool effect);

    std::string text_;
    Modifier modifier_;
    bool readsMarks_ = true;
    int fontSize_ = 20;
    int spacingX_ = 0, spacingY_ = 6;
    Overflow overflow_ = Overflow::Free;
    Alignment alignment_ = Alignment::Automatic;
    Effect effect_ = Effect::None;
    Color effectColor_{0, 0, 0, 1};
    float effectDistance_ = 1;
    bool hasGradient_ = false;
    Color gradientTop_, gradientBottom_{0.7f, 0.7f, 0.7f, 1};
    size_t shownCharacters_ = SIZE_MAX;

    bool stale_ = true;
    std::string processed_;
    std::unique_ptr<TextBlock> block_;
    int laidOutWidth_ = 0, laidOutHeight_ = 0;

    Held<GlyphAtlas> page_;
    std::vector<uint32_t> quadCharacters_;
    Raster raster_, lastRaster_;   // of the current glyphs, and of the last layout pass
    uint64_t lastRasterSince_ = 0; // the frame in which lastRaster_ changed
};
LAYOUT_COMPILED_ONCE(Label)
