#pragma once

#include "engine/ui/Widget.h"

#include <memory>

class GlyphAtlas;
struct TextBlock;
struct TextStyle;

/// A text. Its size, its lines and the places of its letters are right immediately after a change.
///
/// Marks in square brackets change how the text after them shows (see engine/text/Markup.h):
///
///     "[ffb249]Region[-] [url=ItemID.12][u]Jade ring[/u][/url] [sup]12:30"
class Label : public Widget
{
public:
    Label();
    ~Label() override;

    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    /// Also of what has a ToString(), such as what users have typed: that shows as it is written.
    template <class T>
        requires(!std::convertible_to<const T&, std::string_view>)
    void setText(const T& text)
    {
        setText(std::string_view(text.ToString()));
    }
    /// Called with the text before each layout; what it returns is shown in its place.
    using Modifier = Callback<std::string(const std::string&)>;
    void setModifier(Modifier modifier);
    /// The text as it was laid out: modified, with its marks.
    const std::string& processedText() const;
    /// Without it, marks show as they are written.
    bool readsMarks() const { return readsMarks_; }
    void setReadsMarks(bool reads) { reshape(readsMarks_, reads); }

    // ---- Size. A line is as high as the font size; spacing is added between letters, and between lines.
    int fontSize() const { return fontSize_; }
    void setFontSize(int size) { reshape(fontSize_, std::max(size, 1)); }
    int spacingX() const { return spacingX_; }
    int spacingY() const { return spacingY_; }
    void setSpacingY(int spacing) { reshape(spacingY_, spacing); }

    /// What happens when text and widget differ in size. Free: the widget takes the text's size. Height: only its
    /// height, and lines break at its width. Shrink: the letters become smaller until all of them fit. Clamp: lines
    /// that do not fit are left out. Edges that are tied on both sides do not move.
    MEMBER_ENUM(Overflow, int32_t, Free, Height, Shrink, Clamp)
    Overflow overflow() const { return overflow_; }
    void setOverflow(Overflow overflow) { reshape(overflow_, overflow); }
    /// The font size that the text shows in, after shrinking.
    int finalFontSize() const;
    /// The size of the text itself.
    Vec2 printedSize() const;
    /// Takes the size of the text without any line break but its own.
    void makePixelPerfect() override;

    // ---- Look. Marks replace the widget's colour; the gradient is multiplied with either, line by line.
    /// Automatic: towards the pivot. Above and below, the pivot decides always.
    MEMBER_ENUM(Alignment, int32_t, Automatic, Left, Center, Right)
    Alignment alignment() const { return alignment_; }
    void setAlignment(Alignment alignment) { repaint(alignment_, alignment); }
    MEMBER_ENUM(Effect, int32_t, None, Shadow, Outline)
    Effect effect() const { return effect_; }
    void setEffect(Effect effect) { repaint(effect_, effect); }
    Color effectColor() const { return effectColor_; }
    void setEffectColor(Color color) { repaint(effectColor_, color); }
    /// How far the shadow falls to the right and down, or how wide the outline is, in units.
    float effectDistance() const { return effectDistance_; }
    void setEffectDistance(float distance) { repaint(effectDistance_, distance); }
    void setGradient(Color top, Color bottom);

    // ---- Letters
    struct Character
    {
        char32_t code = 0;
        size_t at = 0; // in processedText()
        Rect box;      // around the object's place, as high as the font size
    };
    /// Of the text as it shows, without marks, line breaks and what did not fit.
    std::vector<Character> characters() const;
    size_t characterCount() const;
    /// The target of the link under a point of the world, or so near that a finger may have meant it; or nothing.
    std::string linkAt(Vec2 worldPoint) const;
    /// One for each underlined stretch of a line, around the object's place.
    std::vector<Rect> underlines() const;
    /// For those who change vertices in onPostFill: which of the characters a quad of the last filling belongs to.
    /// Outlines, shadows and underlines are quads as well.
    size_t characterOfQuad(size_t quad) const { return quadCharacters_.at(quad); }

    /// Draws only the first characters, without changing the layout.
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

    /// As laid out for the present text and size.
    const TextBlock& block() const;
    Vec2 startOfLine(size_t line) const;
    void layOutBlock(float width, float height);
    /// How the object stands to the pixels of the screen.
    struct Raster
    {
        float scale = 1; // pixels per unit
        Vec2 toPixel;    // from the object's place to the nearest whole pixel
        friend bool operator==(const Raster&, const Raster&) = default;
    };
    Raster raster() const;
    /// Stretches of lines that have this style: their first characters and boxes.
    std::vector<std::pair<size_t, Rect>> stretchesWith(bool TextStyle::*style) const;
    /// The letters, or what the effect puts behind them; false when the page is full.
    bool addQuads(Geometry& geometry, GlyphAtlas& page, bool effect);
    /// The place is in pixels from the object's.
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
    Raster raster_, lastRaster_; // for which the letters are drawn, and in the last frame
};
LAYOUT_COMPILED_ONCE(Label)
