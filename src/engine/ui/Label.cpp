/*
 * Turns text with markup into textured quads for glyphs, their outlines or shadows, and lines
 * under or through them. Layout and drawing are separate stages: settle() fills a TextBlock and
 * fits the widget's size to it, then fill() converts that block to geometry with glyphs from a
 * GlyphAtlas page. Readers get the block through block(), which first completes a pending layout.
 * The block measures in the object's units; drawing rounds to whole pixels using raster_, a scale
 * and pixel offset that layOut() updates once they are at rest. Character indices connect glyphs,
 * boxes and quads to the block.
 */
#include "engine/ui/Label.h"

#include "engine/ContentLimits.h"
#include "engine/FixedText.h"
#include "engine/LayoutBuilder.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextBlock.h"
#include "engine/Theme.h"
#include "engine/Time.h"
#include "engine/ui/UIRoot.h"

LAYOUT_COMPILED_HERE(Label)

namespace
{
COMPONENT(Label)

bool tied(const Widget::Anchor& low, const Widget::Anchor& high)
{
    // An edge counts as tied with either a target object or a named one. If both opposite edges
    // are tied, the anchors determine the size, so the text must not.
    return (low.target || !low.to.empty()) && (high.target || !high.to.empty());
}
} // namespace

Label::Label() : block_(std::make_unique<TextBlock>()) {}
// Destroying block_ needs the complete type TextBlock, which is included here.
Label::~Label() = default;

void Label::setText(std::string_view text)
{
    if (text != text_) reshape(text_, std::string(text));
}

// The modifier runs during layout and writes to processed_; text_ keeps the unmodified text.
void Label::setModifier(Modifier modifier) { reshape(modifier_, modifier); }

void Label::setGradient(Color top, Color bottom)
{
    repaint(gradientTop_, top);
    repaint(gradientBottom_, bottom);
    repaint(hasGradient_, true);
}

// ---- Layout

void Label::settle()
{
    // A dimension either follows the text or limits it. A Free label tied left and right, for
    // instance, keeps its width and wraps the text in it, while its height still follows unless
    // bottom and top are tied too.
    const bool widthFollows = overflow_ == Overflow::Free && !tied(anchors().left, anchors().right);
    const bool heightFollows =
        (overflow_ == Overflow::Free || overflow_ == Overflow::Height) && !tied(anchors().bottom, anchors().top);
    // Only a limiting dimension can make the layout obsolete. One that follows is a result of the
    // layout, so comparing it would be pointless.
    if (stale_ || (!widthFollows && width() != laidOutWidth_) || (!heightFollows && height() != laidOutHeight_)) {
        stale_ = false;
        // 0 stands for "no limit" here, as in layOutBlock().
        layOutBlock(widthFollows ? 0 : static_cast<float>(width()), heightFollows ? 0 : static_cast<float>(height()));
    }
    // Rounds up so that the text is never larger than the widget: a printed width of 80.2 gives
    // 81.
    resizeTo(widthFollows ? static_cast<int>(std::ceil(block_->printedWidth)) : width(),
             heightFollows ? static_cast<int>(std::ceil(block_->printedHeight())) : height());
    // Recorded after resizing, so that the next call compares with the size that this layout led
    // to.
    laidOutWidth_ = width();
    laidOutHeight_ = height();
}

void Label::layOutBlock(float width, float height)
{
    processed_ = modifier_ ? modifier_(text_) : text_;
    // With Overflow::Height, the text may be as long as a document; the other modes use the limit
    // for ordinary texts.
    const size_t most = overflow_ == Overflow::Height ? ContentLimits::longestDocument : ContentLimits::longestText;
    block_->marked = parseMarkup(cutText(processed_, most), readsMarks_);
    block_->spacingX = static_cast<float>(spacingX_);
    block_->width = width;
    // When shrinking, words stay whole. A word that is too long then makes the text too wide,
    // which leads to a smaller size instead of a break.
    block_->breaksWords = overflow_ != Overflow::Shrink;

    // Find the largest size that fits, down to a readable minimum.
    const int largest = std::clamp(fontSize_, 1, ContentLimits::largestLetter), smallest = std::min(6, largest);
    // Lays out the block at `size` as a side effect, so the block keeps the state of the last
    // call. The line spacing shrinks in proportion: a spacing of 4 at size 20 becomes 2 at size
    // 10. Except with Shrink, the result is true at once and the first layout stands.
    auto fits = [&](int size) {
        block_->size = static_cast<float>(size);
        block_->spacingY = static_cast<float>(spacingY_) * block_->size / static_cast<float>(largest);
        block_->layOut();
        return overflow_ != Overflow::Shrink ||
               ((width == 0 || block_->printedWidth <= width) && (height == 0 || block_->printedHeight() <= height));
    };
    // If `largest` is 20 and 15 is the largest size that fits, the search tries 13 (fits), 16
    // (does not), 14 and 15 (both fit), and stops with low = 15 and high = 16. With a font size of
    // 6 or less, both bounds are equal and the loop does not run.
    if (!fits(largest)) {
        int low = smallest, high = largest; // binary search: `low` fits or is the minimum, `high` does not fit
        while (high - low > 1) {
            const int middle = (low + high) / 2;
            (fits(middle) ? low : high) = middle;
        }
        // The last size tried may have been one that does not fit, so the block is laid out again
        // at the chosen one. At the minimum, the text may still be too large.
        fits(low);
    }
    // Comes after the search, which needs the full height of the text to judge whether it fits.
    if (height > 0) block_->cut(height);
}

const TextBlock& Label::block() const
{
    width(); // triggers a pending layout
    return *block_;
}

// The comma operator calls block() first, so that processed_ belongs to the current text.
const std::string& Label::processedText() const { return block(), processed_; }
int Label::finalFontSize() const { return static_cast<int>(block().size); }
Vec2 Label::printedSize() const { return {block().printedWidth, block().printedHeight()}; }

void Label::makePixelPerfect()
{
    // Works on a copy, so the label's own block stays as it is. Font size and line spacing are set
    // back to their full values because Shrink may have reduced both, and width 0 removes
    // wrapping.
    TextBlock natural = block();
    natural.size = static_cast<float>(fontSize_);
    natural.spacingY = static_cast<float>(spacingY_);
    natural.width = 0;
    natural.layOut();
    setSize(static_cast<int>(std::ceil(natural.printedWidth)), static_cast<int>(std::ceil(natural.printedHeight())));
}

// ---- Positions

/// Returns the top left corner of a line in the object's space.
Vec2 Label::startOfLine(size_t line) const
{
    const TextBlock& text = block();
    const Rect rect = localRect();
    const Vec2 pivot = pivotOffset();
    // Share of the free width to the left of the line. In a rectangle 200 wide, a centred line of
    // 120 starts 80 * 0.5 = 40 from the left edge. Automatic uses the pivot for this.
    const float towards = alignment_ == Alignment::Automatic ? pivot.x
                          : alignment_ == Alignment::Left    ? 0
                          : alignment_ == Alignment::Center  ? 0.5f
                                                             : 1;
    // The pivot also places the text vertically: 1 aligns it with the top edge, 0 with the bottom
    // edge. For a rectangle from 0 to 100, a text height of 40 and a pivot of 0.5, the top is
    // halfway between 40 and 100, at 70, and the text reaches down to 30.
    const float top = lerp(rect.y0 + text.printedHeight(), rect.y1, pivot.y);
    return {rect.x0 + (rect.width() - text.lines[line].width) * towards,
            top - static_cast<float>(line) * text.lineHeight()};
}

size_t Label::characterCount() const { return block().characters.size(); }

std::vector<Label::Character> Label::characters() const
{
    const TextBlock& text = block();
    std::vector<Character> all;
    all.reserve(text.characters.size());
    for (const auto& character : text.characters) {
        const Vec2 start = startOfLine(character.line);
        const auto& stretch = text.marked.stretches[character.stretch];
        // The second value is the position in the source text, markup included. If a stretch
        // begins at 5 in the displayed text and at 8 in the source, the character at 7 comes from
        // 8 + 7 - 5 = 10.
        all.push_back({character.code,
                       stretch.source + character.at - stretch.begin,
                       {start.x + character.left, start.y - text.size, start.x + character.right, start.y}});
    }
    return all;
}

std::string Label::linkAt(Vec2 worldPoint) const
{
    const TextBlock& text = block();
    if (text.marked.links.empty()) return {};
    const Vec2 point(object()->fromWorld(Vec3(worldPoint)));
    const auto all = characters();
    // Tolerance in the object's units, so that a near miss still hits a link. It then shrinks to
    // the smallest distance found.
    float nearest = 10;
    int link = -1;
    for (size_t i = 0; i < all.size(); ++i) {
        const int own = text.styleOf(text.characters[i]).link;
        const Rect& box = all[i].box;
        // Clamping gives the point of the box nearest to `point`. For a box from x = 20 to 30 and
        // a point at x = 36 on the same height, that is x = 30 and the distance is 6; inside the
        // box it is 0.
        const Vec2 inside{std::clamp(point.x, box.x0, box.x1), std::clamp(point.y, box.y0, box.y1)};
        const float distance = (point - inside).length();
        if (own < 0 || distance >= nearest) continue;
        nearest = distance;
        link = own;
    }
    return link < 0 ? std::string() : text.marked.links[link];
}

// Returns one box for each run of visible characters with the style, with the index of its first
// character, from which addQuad() takes the colour.
std::vector<std::pair<size_t, Rect>> Label::stretchesWith(bool TextStyle::*style) const
{
    std::vector<std::pair<size_t, Rect>> all;
    const TextBlock& text = block();
    const auto& stretches = text.marked.stretches;
    auto has = [&](const RichText::Stretch& stretch) { return stretch.style.*style; };
    if (std::none_of(stretches.begin(), stretches.end(), has)) return all;
    const TextBlock::Character* before = nullptr;
    for (size_t i = 0; i < std::min(text.characters.size(), shownCharacters_); ++i) {
        const auto& character = text.characters[i];
        if (!(text.styleOf(character).*style)) continue;
        const Vec2 start = startOfLine(character.line);
        // A new line or stretch begins a new box, since neighbouring stretches can differ in
        // colour. Otherwise, the last box is extended to the right edge of this character.
        if (!before || before->line != character.line || before->stretch != character.stretch)
            all.push_back({i, {start.x + character.left, start.y - text.size, 0, start.y}});
        all.back().second.x1 = start.x + character.right;
        before = &character;
    }
    return all;
}

std::vector<Rect> Label::underlines() const
{
    std::vector<Rect> boxes;
    for (const auto& [character, box] : stretchesWith(&TextStyle::underlined)) boxes.push_back(box);
    return boxes;
}

// ---- Drawing

Label::Raster Label::raster() const
{
    const auto root = UIRoot::find();
    const Vec2 place(object()->worldPosition());
    const Vec2 pixel = root ? root->toPixels(place) : place;
    // The offset leads from the object's position to the nearest whole pixel: at pixel 100.3 it is
    // -0.3. Without a root, world units count as pixels.
    return {std::abs(object()->worldScale().y) / (root ? root->pixelSizeAdjustment() : 1),
            {std::round(pixel.x) - pixel.x, std::round(pixel.y) - pixel.y}};
}

void Label::enabled()
{
    Widget::enabled();
    raster_ = lastRaster_ = raster();
    // Windows often grow when they open: draw the glyphs for the final size.
    const auto root = UIRoot::find();
    // Replaces the current scale by the one that applies at a world scale of 1. lastRaster_ keeps
    // the measured value, so layOut() can tell whether the label is still moving.
    raster_.scale = root ? 1 / root->pixelSizeAdjustment() : 1;
    lastRasterSince_ = Time::frame();
}

void Label::disabled()
{
    Widget::disabled();
    page_ = nullptr;
}

void Label::layOut()
{
    // Redraw glyphs only when position and scale are at rest. During animations, the existing ones are transformed.
    const Raster raster = this->raster();
    // Each change of position or scale restarts the wait. A scale of 0 is never adopted, because
    // addQuad() divides by it.
    if (std::exchange(lastRaster_, raster) != raster) {
        lastRasterSince_ = Time::frame();
    } else if (raster.scale > 0) {
        // A frame can have several layout passes. A new size, which needs new glyphs, must come from an earlier frame.
        const bool isNew = lastRasterSince_ == Time::frame();
        // An offset with unchanged scale needs no new glyphs and may therefore be adopted in the
        // same frame.
        if (!isNew || raster.scale == raster_.scale) repaint(raster_, raster);
    }
    // The texture coordinates in the geometry are valid only for the page they were made with.
    if (page_ && page_->isOutdated()) markChanged();
}

Held<Picture> Label::picture() const { return page_ ? page_->picture() : nullptr; }

void Label::fill(Geometry& geometry)
{
    auto fillFrom = [&](const Held<GlyphAtlas>& page) {
        // Starts from nothing on each attempt: quads left from a failed one would have texture
        // coordinates of another page.
        page_ = page;
        geometry.clear();
        quadCharacters_.clear();
        // Draw all outlines and shadows first, because they would cover neighbouring glyphs.
        return (effect_ == Effect::None || addQuads(geometry, *page, true)) && addQuads(geometry, *page, false);
    };
    // addQuads() fails when the page cannot provide a glyph. The whole label is then built again
    // on a new page, because picture() returns a single picture for all its quads.
    if (!fillFrom(GlyphAtlas::current())) {
        GlyphAtlas::startNew();
        fillFrom(GlyphAtlas::current());
    }
    const float alpha = finalAlpha();
    // Applied once at the end, so that glyphs, effects and lines fade together.
    for (Vertex& vertex : geometry.vertices) vertex.color.a *= alpha;
}

bool Label::addQuads(Geometry& geometry, GlyphAtlas& page, bool effect)
{
    const TextBlock& text = block();
    const float scale = raster_.scale;
    // Line starts and glyph offsets are rounded separately, so the spacing within a line does not
    // depend on where the line starts.
    auto pixels = [&](float units) { return std::round(units * scale); };
    const float outline = effect && effect_ == Effect::Outline ? std::max(effectDistance_ * scale, 1.0f) : 0;

    Vec2 pen;
    // No line has this index, so the first visible glyph sets the pen.
    size_t line = SIZE_MAX;
    for (const auto& glyph : text.glyphs) {
        if (glyph.character >= shownCharacters_) continue;
        const auto& character = text.characters[glyph.character];
        if (character.line != line) {
            line = character.line;
            const Vec2 start = startOfLine(line);
            pen = {pixels(start.x), pixels(start.y - text.baseline())};
        }
        const TextStyle& style = text.styleOf(character);
        // Bold and italic are imitated only if the glyph's font does not already have that style.
        const bool thicken = style.bold && !glyph.fontIsBold, slant = style.italic && !glyph.fontIsItalic;
        const auto* letter = page.find(glyph.glyph, {glyph.font, glyph.size * scale, outline, thicken, slant});
        if (!letter) return false;
        // Glyphs without an image, such as spaces, need no quad.
        if (letter->place.empty()) continue;
        const float x = pen.x + pixels(glyph.x), y = pen.y + pixels(glyph.y);
        const Rect& from = letter->place;
        const Rect place{x + from.x0, y + from.y0, x + from.x1, y + from.y1};
        addQuad(geometry, glyph.character, place, letter->uv, effect);
    }

    // At least one pixel, or lines under small text would vanish: size 32 at scale 1 gives 2
    // pixels, size 7 would round to 0.
    const float thickness = std::max(pixels(text.size / 16), 1.0f), edge = std::round(outline);
    auto addLines = [&](bool TextStyle::*style, float aboveBaseline) {
        for (const auto& [character, box] : stretchesWith(style)) {
            // box.y1 is the top of the line, so subtracting the baseline gives the same height as
            // the pen has for glyphs. At size 32 and scale 1, an underline starts 3 pixels below
            // the baseline, from -2.56 rounded. For outlines, `edge` enlarges the line on each
            // side.
            const float top = pixels(box.y1 - text.baseline()) + pixels(aboveBaseline);
            const Rect place{pixels(box.x0) - edge, top - thickness - edge, pixels(box.x1) + edge, top + edge};
            addQuad(geometry, character, place, page.white(), effect);
        }
    };
    addLines(&TextStyle::underlined, text.size * -0.08f);
    addLines(&TextStyle::struck, text.size * 0.32f);
    return true;
}

/// Replaces the bright red and green used in markup by more readable colours of the theme. Returns other colours unchanged.
static std::optional<Color> inTheme(std::optional<Color> mark)
{
    if (mark == Color::rgb(0xFF0000) || mark == Color::rgb(0xFF6060)) return Theme::color("rose");
    // A missing colour equals none of these and is returned as missing, so addQuad() falls back to
    // the label's colour.
    return mark == Color::rgb(0x00FF00) ? Theme::color("jade") : mark;
}

void Label::addQuad(Geometry& geometry, size_t index, Rect place, const Rect& uv, bool effect)
{
    const TextBlock& text = block();
    const auto& character = text.characters[index];
    const auto mark = inTheme(text.styleOf(character).color);
    // The label's own alpha is left out here, since fill() multiplies by finalAlpha(). Marked text
    // passes its alpha on to its outline or shadow.
    Color tint = effect ? effectColor_ : mark.value_or(color().withAlpha(1));
    if (effect && mark) tint.a *= mark->a;

    // Align with whole pixels.
    const bool falls = effect && effect_ == Effect::Shadow;
    // A shadow falls to the right and down by whole pixels, at least one, so that it stays visible
    // at small scales.
    const float fall = falls ? std::max(std::round(effectDistance_ * raster_.scale), 1.0f) : 0;
    // `place` is in whole pixels from the object's position. If that lies at pixel 100.3, an edge
    // at 10 moves to 9.7 and appears at pixel 110 exactly. Dividing by the scale then returns to
    // the object's units.
    const float right = raster_.toPixel.x + fall, up = raster_.toPixel.y - fall;
    place = {place.x0 + right, place.y0 + up, place.x1 + right, place.y1 + up};
    const float unit = 1 / raster_.scale;
    geometry.addQuad({place.x0 * unit, place.y0 * unit, place.x1 * unit, place.y1 * unit}, uv, tint);
    // Kept parallel to the quads: one entry for each, cleared together with the geometry in
    // fill().
    quadCharacters_.push_back(static_cast<uint32_t>(index));

    if (effect || !hasGradient_) return;
    const float top = startOfLine(character.line).y;
    // Colours the four vertices just added. The gradient restarts at the top of each line and
    // spans one font size: at size 20, a vertex 5 below the top gets a quarter of the way to the
    // bottom colour. Clamping covers parts that reach beyond that range.
    for (size_t i = geometry.vertices.size() - 4; i < geometry.vertices.size(); ++i) {
        Vertex& vertex = geometry.vertices[i];
        const float down = std::clamp((top - vertex.position.y) / text.size, 0.0f, 1.0f);
        vertex.color = vertex.color * lerp(gradientTop_, gradientBottom_, down);
    }
}
