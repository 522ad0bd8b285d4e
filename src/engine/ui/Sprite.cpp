/*
 * Draws an atlas sprite, or a plain box if there is no atlas. fill() chooses between a box, a
 * single quad and nine quads with fixed borders, then clips the result to the fill amount and
 * mirrors it last. Clipping works on finished vertices, so it is the same for all three forms. The
 * setters mark the widget as changed only if the value differs.
 */
#include "engine/ui/Sprite.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"

LAYOUT_COMPILED_HERE(Sprite)

namespace
{
COMPONENT(Sprite)

/// Whether the name stands for an invisible sprite. Game code sets such names to hide sprites.
bool isNameOfNothing(std::string_view name) { return name == "0" || name == "none" || name == "empty"; }

/// Clips quads by a line: keeps the side to which the normal points.
std::vector<Vertex> cut(const std::vector<Vertex>& quads, Vec2 point, Vec2 normal)
{
    // Expects four vertices per quad, in order around its edge. Five remaining corners give the
    // quads 0 1 2 3 and 0 3 4 4; fewer than three give nothing.
    std::vector<Vertex> kept;
    for (size_t first = 0; first < quads.size(); first += 4) {
        std::vector<Vertex> corners;
        for (size_t i = 0; i < 4; ++i) {
            const Vertex &a = quads[first + i], &b = quads[first + (i + 1) % 4];
            const Vec2 toA = a.position - point, toB = b.position - point;
            const float sideA = toA.x * normal.x + toA.y * normal.y, sideB = toB.x * normal.x + toB.y * normal.y;
            if (sideA >= 0) corners.push_back(a);
            // Strictly negative, so a corner exactly on the line is kept once and not added again
            // as an intersection.
            if (sideA * sideB < 0) {
                // Share of the way from a to b: with distances 3 and -1, t is 0.75. Texture
                // coordinates and colour use the same share, so the picture is cropped and not
                // squeezed.
                const float t = sideA / (sideA - sideB);
                corners.push_back(
                    {a.position + (b.position - a.position) * t, a.uv + (b.uv - a.uv) * t, lerp(a.color, b.color, t)});
            }
        }
        // A polygon of three to five corners becomes one or two quads, of which one may be a triangle.
        for (size_t i = 1; i + 1 < corners.size(); i += 2)
            for (size_t corner : {size_t{0}, i, i + 1, std::min(i + 2, corners.size() - 1)})
                kept.push_back(corners[corner]);
    }
    return kept;
}

/// Widens a rectangle that is thinner than a pixel, such as a line. The rectangle could vanish when its edges are rounded to
/// whole pixels.
Rect atLeastOnePixel(Rect rect)
{
    const auto root = UIRoot::find();
    if (!root || rect.empty()) return rect;
    const float pixel = root->pixelSizeAdjustment();
    // With a pixel of 2 units, a width of 0.5 grows by 0.75 on both sides. Larger rectangles stay
    // unchanged, and so do empty ones, which must remain invisible.
    const float x = std::max(pixel - rect.width(), 0.0f) / 2, y = std::max(pixel - rect.height(), 0.0f) / 2;
    return {rect.x0 - x, rect.y0 - y, rect.x1 + x, rect.y1 + y};
}
} // namespace

Sprite::Sprite() = default;
Sprite::~Sprite() = default;

void Sprite::setAtlas(Held<Atlas> atlas)
{
    if (atlas == atlas_) return;
    atlas_ = std::move(atlas);
    markChanged();
}

void Sprite::setSpriteName(std::string_view name)
{
    if (name == spriteName_) return;
    spriteName_ = name;
    markChanged();
}

void Sprite::setFillAmount(float amount)
{
    // Clamped before the comparison, so that 1.5 is no change for a full sprite.
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (amount == fillAmount_) return;
    fillAmount_ = amount;
    markChanged();
}

void Sprite::setFillDirection(FillDirection direction)
{
    if (direction == fillDirection_) return;
    fillDirection_ = direction;
    markChanged();
}

void Sprite::setMirrored(bool mirrored)
{
    if (mirrored == mirrored_) return;
    mirrored_ = mirrored;
    markChanged();
}

void Sprite::makePixelPerfect()
{
    // Includes the padding, because drawingRect() takes it off again. Without a sprite, the size
    // stays.
    if (const AtlasSprite* sprite = atlasSprite())
        setSize((sprite->width + sprite->padding.left + sprite->padding.right) / sprite->pixelsPerUnit,
                (sprite->height + sprite->padding.bottom + sprite->padding.top) / sprite->pixelsPerUnit);
}

Held<Picture> Sprite::picture() const { return atlas_ ? atlas_->picture() : nullptr; }

Rect Sprite::drawingRect() const
{
    Rect rect = Widget::drawingRect();
    if (const AtlasSprite* sprite = atlasSprite()) {
        const Edges& padding = sprite->padding;
        // Scale from sprite pixels to units. A sprite 80 wide with 10 of padding on both sides, in
        // a widget of 200, gives 2, so 20 units stay free on the left and right.
        const float x = rect.width() / static_cast<float>(sprite->width + padding.left + padding.right);
        const float y = rect.height() / static_cast<float>(sprite->height + padding.bottom + padding.top);
        rect.x0 += static_cast<float>(padding.left) * x;
        rect.x1 -= static_cast<float>(padding.right) * x;
        rect.y0 += static_cast<float>(padding.bottom) * y;
        rect.y1 -= static_cast<float>(padding.top) * y;
    }
    return rect;
}

Rect Sprite::drawingUv() const
{
    const AtlasSprite* sprite = atlasSprite();
    return sprite ? atlas_->uv(*sprite) : Rect{};
}

void Sprite::fill(Geometry& geometry)
{
    const Rect rect = atLeastOnePixel(drawingRect());
    const Color tint = color().withAlpha(finalAlpha());
    const AtlasSprite* sprite = atlasSprite();
    // With an atlas, an unknown name draws nothing. Without one, only the names of nothing do, and
    // other names get a box.
    if (rect.empty() || fillAmount_ <= 0 || (atlas_ ? !sprite : isNameOfNothing(spriteName_))) return;

    if (!sprite)
        addBox(geometry, rect, tint);
    else if (sprite->border == Edges())
        geometry.addQuad(rect, drawingUv(), tint);
    else
        addSliced(geometry, rect, tint);

    // This and the mirroring change all vertices in the geometry, so it must hold only this
    // sprite. Clipping comes first, so that the direction of the fill is mirrored too.
    if (fillAmount_ < 1) keepFilled(geometry.vertices, rect);
    if (!mirrored_) return;
    // Mirrors within the whole widget and not `rect`, so that unequal padding changes sides as
    // well. From 0 to 100, a vertex at 10 moves to 90.
    const Rect whole = Widget::drawingRect();
    for (Vertex& vertex : geometry.vertices) vertex.position.x = whole.x0 + whole.x1 - vertex.position.x;
}

void Sprite::addBox(Geometry& geometry, const Rect& rect, Color tint) const
{
    const auto root = UIRoot::find();
    const float pixel = root ? root->pixelSizeAdjustment() : 1;
    // About one unit, but at least one pixel: a pixel of 0.3 units gives 3 pixels, or 0.9 units.
    const float thin =
        std::max(std::round(1 / pixel), 1.0f) * pixel; // whole pixels, so that all sides are equally wide
    const Rect inner{rect.x0 + thin, rect.y0 + thin, rect.x1 - thin, rect.y1 - thin};
    if (inner.empty()) return geometry.addQuad(rect, {}, tint); // a line

    // A dark box, because most texts are light. Brighter with increasing depth, so that nested boxes differ.
    const float light = 0.09f + 0.03f * static_cast<float>(std::clamp(depth(), 0, 8));
    const Color middle =
        lerp(Color{light * 1.3f, light * 1.05f, light * 0.85f, tint.a}, tint * Color{0.5f, 0.5f, 0.5f, 1}, 0.3f);
    // The frame is a full quad, of which the inner one leaves only the edge visible, so the order
    // matters.
    geometry.addQuad(rect, {}, lerp(middle, tint, 0.3f));
    geometry.addQuad(inner, {}, middle);
}

void Sprite::addSliced(Geometry& geometry, const Rect& rect, Color tint) const
{
    // Needs an atlas sprite, which fill() has checked.
    const Edges& border = atlasSprite()->border;
    const auto left = static_cast<float>(border.left), right = static_cast<float>(border.right);
    const auto bottom = static_cast<float>(border.bottom), top = static_cast<float>(border.top);
    // Borders shrink if they do not fit.
    const float unit = 1 / static_cast<float>(atlasSprite()->pixelsPerUnit);
    // Borders of 20 and 20 in a width of 30 get the factor 0.75 at one pixel per unit, so each is
    // 15 wide and the middle vanishes. If both borders are 0, the division gives infinity and
    // `unit` is used.
    const float x = std::min(rect.width() / (left + right), unit), y = std::min(rect.height() / (bottom + top), unit);
    const Rect uv = drawingUv();
    // The texture lines use the full border even if it is drawn smaller, so borders are scaled and
    // not cropped.
    const float u = 1 / static_cast<float>(picture()->width()), v = 1 / static_cast<float>(picture()->height());

    using Lines = Geometry::Lines;
    geometry.addNineQuads(Lines{rect.x0, rect.x0 + left * x, rect.x1 - right * x, rect.x1},
                          Lines{rect.y0, rect.y0 + bottom * y, rect.y1 - top * y, rect.y1},
                          Lines{uv.x0, uv.x0 + left * u, uv.x1 - right * u, uv.x1},
                          Lines{uv.y0, uv.y0 + bottom * v, uv.y1 - top * v, uv.y1}, tint);
}

void Sprite::keepFilled(std::vector<Vertex>& quads, const Rect& rect) const
{
    if (fillDirection_ == FillDirection::Horizontal) {
        // The normal points left, so 0.25 keeps the left quarter. The vertical case below keeps
        // the lower part.
        quads = cut(quads, {lerp(rect.x0, rect.x1, fillAmount_), 0}, {-1, 0});
    } else if (fillDirection_ == FillDirection::Vertical) {
        quads = cut(quads, {0, lerp(rect.y0, rect.y1, fillAmount_)}, {0, -1});
    } else {
        // Radial fill: clip the right half, then the left one.
        const Vec2 centre = rect.centre();
        // The fill grows counterclockwise from the top. At 0.75 the angle is 90 degrees and
        // `behind` is (0, -1), which leaves the left half and the lower right quarter.
        const float angle = (1 - fillAmount_) * 6.28318531f;
        const Vec2 behind{std::cos(angle), -std::sin(angle)};
        // One line can only cut off a half plane, and a sector of more than half a circle is not
        // convex, so the halves are clipped separately.
        const auto right = cut(quads, centre, {1, 0});
        quads = cut(quads, centre, {-1, 0});
        if (fillAmount_ < 0.5f) {
            // Below one half, the right side is empty and is dropped altogether.
            quads = cut(quads, centre, behind);
        } else {
            const auto rest = cut(right, centre, behind);
            quads.insert(quads.end(), rest.begin(), rest.end());
        }
    }
}
