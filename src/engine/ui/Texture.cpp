/*
 * Draws a region of a picture as a single quad. The setters mark the widget as changed only if the
 * value differs.
 */
#include "engine/ui/Texture.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(Texture)

namespace
{
COMPONENT(Texture)
} // namespace

void Texture::setPicture(Held<Picture> picture)
{
    if (picture == picture_) return;
    picture_ = std::move(picture);
    markChanged();
}

void Texture::setUvRect(const Rect& rect)
{
    if (rect == uvRect_) return;
    uvRect_ = rect;
    markChanged();
}

void Texture::makePixelPerfect()
{
    if (!picture_) return;
    auto pixels = [](int all, float part) { return static_cast<int>(std::lround(static_cast<float>(all) * part)); };
    // A picture 256 pixels wide with a region from 0 to 0.5 gives a width of 128.
    setSize(pixels(picture_->width(), uvRect_.width()), pixels(picture_->height(), uvRect_.height()));
}

void Texture::fill(Geometry& geometry)
{
    if (picture_) geometry.addQuad(drawingRect(), uvRect_, color().withAlpha(finalAlpha()));
}

// Lets the layout field "picture" hold the text by which Assets loads the picture.
void fromJson(const Json& json, Held<Picture>& picture) { picture = Assets::load<Picture>(json.toText()); }
