#include "engine/ui/Label.h"

#include "engine/text/Letters.h"
#include "engine/text/TextBlock.h"
#include "engine/ui/UIRoot.h"

namespace
{
COMPONENT(Label)
} // namespace

Label::Label() : block_(std::make_unique<TextBlock>()) {}
Label::~Label() = default;

void Label::setText(std::string_view text)
{
    if (text != text_) reshape(text_, std::string(text));
}

void Label::setModifier(Modifier modifier) { reshape(modifier_, modifier); }

void Label::setGradient(Color top, Color bottom)
{
    repaint(gradientTop_, top);
    repaint(gradientBottom_, bottom);
    repaint(hasGradient_, true);
}

// ---- Layout

bool Label::tied(const Anchor& low, const Anchor& high) const
{
    return (low.target || !low.to.empty()) && (high.target || !high.to.empty());
}

void Label::settle()
{
    const bool widthFollows = overflow_ == Overflow::Free && !tied(anchors().left, anchors().right);
    const bool heightFollows = (overflow_ == Overflow::Free || overflow_ == Overflow::Height) &&
                               !tied(anchors().bottom, anchors().top);
    if (stale_ || (!widthFollows && width() != laidOutWidth_) || (!heightFollows && height() != laidOutHeight_)) {
        stale_ = false;
        layOutBlock(widthFollows ? 0 : static_cast<float>(width()), heightFollows ? 0 : static_cast<float>(height()));
    }
    resizeTo(widthFollows ? static_cast<int>(std::ceil(block_->printedWidth)) : width(),
             heightFollows ? static_cast<int>(std::ceil(block_->printedHeight())) : height());
    laidOutWidth_ = width();
    laidOutHeight_ = height();
}

void Label::layOutBlock(float width, float height)
{
    processed_ = modifier_ ? modifier_(text_) : text_;
    block_->text = readMarks(processed_, readsMarks_);
    block_->spacingX = static_cast<float>(spacingX_);
    block_->width = width;
    block_->breaksWords = overflow_ != Overflow::Shrink;

    // The largest size that fits; smaller than this nobody could read it.
    constexpr int smallest = 6;
    auto fits = [&](int size) {
        block_->size = static_cast<float>(size);
        block_->spacingY = static_cast<float>(spacingY_ * size) / static_cast<float>(fontSize_);
        block_->layOut();
        return overflow_ != Overflow::Shrink || ((width == 0 || block_->printedWidth <= width) &&
                                                 (height == 0 || block_->printedHeight() <= height));
    };
    if (!fits(fontSize_)) {
        int low = smallest, high = fontSize_; // low fits or is the smallest, high does not fit
        while (high - low > 1) {
            const int middle = (low + high) / 2;
            (fits(middle) ? low : high) = middle;
        }
        fits(low);
    }
    if (height > 0) block_->cut(height);
}

const TextBlock& Label::block() const
{
    width(); // whoever asks for it gets it laid out
    return *block_;
}

const std::string& Label::processedText() const { return block(), processed_; }
int Label::finalFontSize() const { return static_cast<int>(block().size); }
Vec2 Label::printedSize() const { return {block().printedWidth, block().printedHeight()}; }

void Label::makePixelPerfect()
{
    TextBlock natural = block();
    natural.size = static_cast<float>(fontSize_);
    natural.width = 0;
    natural.layOut();
    setSize(static_cast<int>(std::ceil(natural.printedWidth)), static_cast<int>(std::ceil(natural.printedHeight())));
}

// ---- Places

/// The left end of a line's top, around the object's place.
Vec2 Label::startOfLine(size_t line) const
{
    const TextBlock& text = block();
    const Rect rect = localRect();
    const Vec2 pivot = pivotOffset();
    const float towards = alignment_ == Alignment::Automatic ? pivot.x
                          : alignment_ == Alignment::Left    ? 0
                          : alignment_ == Alignment::Center  ? 0.5f
                                                             : 1;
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
        const auto& stretch = text.text.stretches[character.stretch];
        all.push_back({character.code, stretch.source + character.at - stretch.begin,
                       {start.x + character.left, start.y - text.size, start.x + character.right, start.y}});
    }
    return all;
}

std::string Label::linkAt(Vec2 worldPoint) const
{
    const TextBlock& text = block();
    const Vec2 point(object()->fromWorld(Vec3(worldPoint)));
    const auto all = characters();
    for (size_t i = 0; i < all.size(); ++i) {
        const int link = text.text.stretches[text.characters[i].stretch].style.link;
        if (link >= 0 && all[i].box.contains(point)) return text.text.links[link];
    }
    return {};
}

struct Label::Underline
{
    size_t firstCharacter;
    Rect box; // of the letters, around the object's place
};

std::vector<Label::Underline> Label::linesThrough(bool TextStyle::* style) const
{
    std::vector<Underline> all;
    const auto& text = block();
    const auto& stretches = text.text.stretches;
    if (std::none_of(stretches.begin(), stretches.end(), [&](auto& stretch) { return stretch.style.*style; })) return all;
    const TextBlock::Character* before = nullptr;
    for (size_t i = 0; i < std::min(text.characters.size(), shownCharacters_); ++i) {
        const auto& character = text.characters[i];
        if (!(stretches[character.stretch].style.*style)) continue;
        const Vec2 start = startOfLine(character.line);
        if (before != &character - 1 || before->line != character.line || before->stretch != character.stretch)
            all.push_back({i, {start.x + character.left, start.y - text.size, 0, start.y}});
        all.back().box.x1 = start.x + character.right;
        before = &character;
    }
    return all;
}

std::vector<Rect> Label::underlines() const
{
    std::vector<Rect> boxes;
    for (const auto& line : linesThrough(&TextStyle::underlined)) boxes.push_back(line.box);
    return boxes;
}

// ---- Drawing

Label::Raster Label::raster() const
{
    const auto root = UIRoot::find();
    const Vec2 place(object()->worldPosition());
    const Vec2 pixel = root ? root->toPixels(place) : place;
    return {std::abs(object()->worldScale().y) / (root ? root->pixelSizeAdjustment() : 1),
            {std::round(pixel.x) - pixel.x, std::round(pixel.y) - pixel.y}};
}

void Label::enabled()
{
    Widget::enabled();
    raster_ = lastRaster_ = raster();
    // What is small now is probably about to grow.
    if (const auto root = UIRoot::find()) raster_.scale = std::max(raster_.scale, 1 / root->pixelSizeAdjustment());
}

void Label::disabled()
{
    Widget::disabled();
    page_ = nullptr;
}

void Label::layOut()
{
    // The letters suit the place and size at which the label rests. While it moves or grows, they follow as they are.
    const Raster raster = this->raster();
    if (raster == lastRaster_ && raster.scale > 0) repaint(raster_, raster);
    lastRaster_ = raster;
    if (page_ && page_->isOutdated()) markChanged();
}

Held<Picture> Label::picture() const { return page_ ? page_->picture() : nullptr; }

void Label::fill(Geometry& geometry)
{
    auto fillFrom = [&](const Held<LetterPage>& page) {
        page_ = page;
        geometry.clear();
        quadCharacters_.clear();
        // All outlines and shadows first, so that none lies on the letter beside it.
        return (effect_ == Effect::None || addQuads(geometry, *page, true)) && addQuads(geometry, *page, false);
    };
    if (fillFrom(LetterPage::current()) || page_->isEmpty()) return;
    LetterPage::startNew();
    fillFrom(LetterPage::current());
}

bool Label::addQuads(Geometry& geometry, LetterPage& page, bool effect)
{
    const TextBlock& text = block();
    const float alpha = finalAlpha();
    // On whole pixels, so that letters are as sharp as they were drawn.
    const float scale = raster_.scale;
    auto pixels = [&](float units) { return std::round(units * scale); };
    const float shadow = effect && effect_ == Effect::Shadow ? std::max(pixels(effectDistance_), 1.0f) : 0;
    const float outline = effect && effect_ == Effect::Outline ? std::max(effectDistance_ * scale, 1.0f) : 0;

    auto add = [&](size_t index, const Rect& place, const Rect& uv) {
        const auto& character = text.characters[index];
        const TextStyle& style = text.text.stretches[character.stretch].style;
        Color tint = effect ? effectColor_ : style.color.value_or(color().withAlpha(1));
        tint.a *= alpha * (effect && style.color ? style.color->a : 1);
        const float right = raster_.toPixel.x + shadow, up = raster_.toPixel.y - shadow;
        const Rect units{(place.x0 + right) / scale, (place.y0 + up) / scale, (place.x1 + right) / scale,
                         (place.y1 + up) / scale};
        geometry.addQuad(units, uv, tint);
        quadCharacters_.push_back(static_cast<uint32_t>(index));
        if (effect || !hasGradient_) return;
        const float top = startOfLine(character.line).y;
        for (Vertex* vertex = &geometry.vertices.back() - 3; vertex <= &geometry.vertices.back(); ++vertex) {
            const float down = std::clamp((top - vertex->position.y) / text.size, 0.0f, 1.0f);
            vertex->color = vertex->color * lerp(gradientTop_, gradientBottom_, down);
        }
    };

    Vec2 pen;
    size_t line = SIZE_MAX;
    for (const auto& glyph : text.glyphs) {
        if (glyph.character >= shownCharacters_) continue;
        const auto& character = text.characters[glyph.character];
        if (character.line != line) {
            line = character.line;
            const Vec2 start = startOfLine(line);
            pen = {pixels(start.x), pixels(start.y - text.baseline())};
        }
        const TextStyle& style = text.text.stretches[character.stretch].style;
        const auto* letter = page.find(glyph.glyph, {glyph.font, glyph.size * scale, outline,
                                                     style.bold && !glyph.fontIsBold, style.italic && !glyph.fontIsItalic});
        if (!letter) return false;
        if (letter->place.empty()) continue;
        const float x = pen.x + pixels(glyph.x), y = pen.y + pixels(glyph.y);
        const Rect& place = letter->place;
        add(glyph.character, {x + place.x0, y + place.y0, x + place.x1, y + place.y1}, letter->uv);
    }

    const float thickness = std::max(pixels(text.size / 16), 1.0f), edge = std::round(outline);
    auto addLines = [&](bool TextStyle::* style, float above) {
        for (const auto& [index, box] : linesThrough(style)) {
            const float y = pixels(box.y1 - text.baseline()) + pixels(above);
            add(index, {pixels(box.x0) - edge, y - thickness - edge, pixels(box.x1) + edge, y + edge}, page.white());
        }
    };
    addLines(&TextStyle::underlined, text.size * -0.08f);
    addLines(&TextStyle::struck, text.size * 0.32f);
    return true;
}
