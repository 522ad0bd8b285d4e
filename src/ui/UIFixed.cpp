/*
 * Draws a picture as a nine-slice grid in which extra space widens the border bands instead of the
 * middle. fill() takes the outer rectangle from drawingRect(), and computes matching grid lines
 * for positions and texture coordinates.
 */
#include "ui/UIFixed.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIFixed)
}

void UIFixed::setBorder(const Border& border)
{
    if (border == mBorder) return;
    mBorder = border;
    markChanged();
}

void UIFixed::setScale(float scale)
{
    if (scale == mScale) return;
    mScale = scale;
    markChanged();
}

void UIFixed::makePixelPerfect()
{
    if (!picture()) return;
    // An odd size grows by one: 35 becomes 36, while 36 stays.
    auto even = [](int size) { return size + size % 2; };
    setSize(even(picture()->width()), even(picture()->height()));
}

Rect UIFixed::drawingRect() const
{
    // Each edge moves over a range shortened by the border, so the result never gets narrower than
    // the border for a region within 0 to 1. With a width of 100, borders of 10 + 10 and a region
    // from 0.5 to 1, the left edge is at 0.5 * 80 = 40 and the right edge at 100.
    const Rect whole = localRect(), region = drawRegion();
    const float borderX = mBorder.left + mBorder.right, borderY = mBorder.bottom + mBorder.top;
    return {lerp(whole.x0, whole.x1 - borderX, region.x0), lerp(whole.y0, whole.y1 - borderY, region.y0),
            lerp(whole.x0 + borderX, whole.x1, region.x1), lerp(whole.y0 + borderY, whole.y1, region.y1)};
}

void UIFixed::fill(Geometry& geometry)
{
    if (!picture()) return;
    const float width = static_cast<float>(picture()->width()), height = static_cast<float>(picture()->height());
    const Rect rect = drawingRect(), uv = uvRect();
    // Returns the lines of the nine-slice grid; space beyond the picture's size goes to the border.
    auto lines = [&](float from, float to, float before, float after, float pixels) {
        // For a width of 200, a picture of 100 pixels, scale 1 and borders of 10, `spare` is 50
        // and the lines are 0, 60, 140, 200. The middle keeps its 80 units. In a smaller widget
        // `spare` is 0, and the middle shrinks.
        const float spare = std::max((to - from - mScale * pixels) / 2, 0.0f);
        return Geometry::Lines{from, from + spare + before, to - spare - after, to};
    };
    auto texture = [](float from, float to, float before, float after, float pixels) {
        return Geometry::Lines{from, from + before / pixels, to - after / pixels, to};
    };
    geometry.addNineQuads(lines(rect.x0, rect.x1, mBorder.left, mBorder.right, width),
                          lines(rect.y0, rect.y1, mBorder.bottom, mBorder.top, height),
                          texture(uv.x0, uv.x1, mBorder.left, mBorder.right, width),
                          texture(uv.y0, uv.y1, mBorder.bottom, mBorder.top, height), color().withAlpha(finalAlpha()));
}
