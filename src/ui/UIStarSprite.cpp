/*
 * Draws values as a polygon around the centre of the widget. SetValue() stores the visible values
 * as the start and the new ones as the end; then a TweenStarSprite is played, or SetFactor(1)
 * shows the end at once. SetFactor() writes the blend to NormalizedValue, from which fill() builds
 * the quads.
 */
#include "ui/UIStarSprite.h"

#include "engine/LayoutBuilder.h"
#include "ui/TweenStarSprite.h"

#include <numbers>

namespace
{
COMPONENT(UIStarSprite)
}

void UIStarSprite::SetValue(std::span<const float> values)
{
    // With a different number of values there is no matching start, so the polygon grows from the
    // centre.
    if (NormalizedValue.size() != values.size()) NormalizedValue.assign(values.size(), 0);
    PointsCount = static_cast<int32_t>(values.size());
    oldValue = NormalizedValue;
    newValue.assign(values.begin(), values.end());
    if (const auto tween = object()->get<TweenStarSprite>())
        tween->ResetPlay();
    else
        SetFactor(1);
}

void UIStarSprite::SetFactor(float factor)
{
    const auto count = static_cast<size_t>(PointsCount);
    if (oldValue.size() != count || newValue.size() != count) return;
    NormalizedValue.resize(count);
    for (size_t i = 0; i < count; ++i)
        NormalizedValue[i] = lerp(oldValue[i], newValue[i], std::clamp(factor, 0.0f, 1.0f));
    markChanged();
}

void UIStarSprite::fill(Geometry& geometry)
{
    const auto count = static_cast<size_t>(std::max(PointsCount, 0));
    if (count < 3 || NormalizedValue.size() < count || (atlas() && !atlasSprite())) return;
    const Rect place = drawingRect();
    const Rect uv = atlas() ? drawingUv() : Rect{-1, 0, -1, 0}; // plain colour without an atlas
    const Color tint = color().withAlpha(finalAlpha());

    const auto in = [](const Rect& rect, Vec2 point) {
        return Vec2{lerp(rect.x0, rect.x1, point.x), lerp(rect.y0, rect.y1, point.y)};
    };
    const auto add = [&](Vec2 point) { geometry.vertices.push_back({in(place, point), in(uv, point), tint}); };
    const auto addCorner = [&](size_t i) {
        constexpr float pi = std::numbers::pi_v<float>;
        const float step = 2 * pi / static_cast<float>(count);
        // An even count is turned by half a step: with 4 values the first angle is 180 + 45
        // degrees, which lies up and to the right.
        const float angle = pi + step * (static_cast<float>(i % count) + (count % 2 == 0 ? 0.5f : 0.0f));
        const float radius = std::clamp(NormalizedValue[i % count], 0.0f, 1.0f) / 2;
        add({0.5f - radius * std::sin(angle), 0.5f - radius * std::cos(angle)});
    };
    // Each quad covers two steps around the centre; the last one may be a triangle.
    for (size_t i = 0; i < count; i += 2) {
        add({0.5f, 0.5f});
        addCorner(i);
        addCorner(i + 1);
        // With 5 values the last quad has the corners 4, 5 and 5 again; index 5 wraps to corner 0
        // and closes the polygon.
        addCorner(std::min(i + 2, count));
    }
}
