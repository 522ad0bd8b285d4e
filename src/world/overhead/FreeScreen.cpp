/*
 * Collects the occupied rectangles of the screen and searches for gaps between them. The first
 * request reads the visible panels; the object then keeps that state, so it suits a single pass of
 * placing. makeRoom and take add to the list, so earlier callers get the better places, whereas
 * below only measures and reserves nothing.
 */
#include "world/overhead/FreeScreen.h"

#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

namespace
{
Rect moved(const Rect& rect, Vec2 by) { return {rect.x0 + by.x, rect.y0 + by.y, rect.x1 + by.x, rect.y1 + by.y}; }

/// Returns the moves that makeRoom tries, the shortest first.
const std::vector<Vec2>& moves()
{
    // Built once: 121 x 121 offsets, up to 720 units along each axis. The first is (0, 0), so a
    // free rectangle stays put.
    static const std::vector<Vec2> all = [] {
        constexpr float step = 12;
        constexpr int most = 60;
        std::vector<Vec2> made;
        for (int x = -most; x <= most; ++x)
            for (int y = -most; y <= most; ++y)
                made.push_back({static_cast<float>(x) * step, static_cast<float>(y) * step});
        std::ranges::stable_sort(made, {}, &Vec2::length);
        return made;
    }();
    return all;
}
} // namespace

void FreeScreen::look()
{
    constexpr float apart = 8;
    const auto root = UIRoot::find();
    const Vec2 half{static_cast<float>(root->activeWidth()) / 2, static_cast<float>(root->activeHeight()) / 2};
    screen_ = {-half.x, -half.y, half.x, half.y};
    for (const auto& panel : Panel::all()) {
        if (panel->depth() < 0) continue; // texts above heads
        for (const Rect& rect : panel->shown()) {
            // On a screen of 1280 x 720, this skips what is wider than 640 and higher than 360.
            // Otherwise such a shade would leave no free place.
            const bool fills = rect.width() > half.x && rect.height() > half.y; // shade over the world
            if (!fills) taken_.push_back({rect.x0 - apart, rect.y0 - apart, rect.x1 + apart, rect.y1 + apart});
        }
    }
}

bool FreeScreen::isFree(const Rect& rect) const
{
    const bool isInside = rect.common(screen_) == rect;
    return isInside && std::ranges::none_of(taken_, [&](const Rect& other) { return !rect.common(other).empty(); });
}

float FreeScreen::below(const Rect& wanted)
{
    constexpr float most = 84; // one row of buttons
    if (screen_.empty()) look();
    float down = 0;
    // Starts again after each move, as the new position may touch a rectangle checked before.
    // `down` only grows, so the loop ends. Example: `wanted` spans y 0 to 24, others -10 to 10 and
    // -40 to -5; `down` becomes 34, then 64.
    for (auto cover = taken_.begin(); cover != taken_.end() && down <= most;) {
        const float end = wanted.y1 - cover->y0;
        const bool covers = cover->x0 < wanted.x1 && wanted.x0 < cover->x1 && // first, as it excludes most
                            end > down && wanted.y0 - down < cover->y1;
        if (covers) down = end;
        cover = covers ? taken_.begin() : cover + 1;
    }
    return down <= most ? down : 0;
}

void FreeScreen::take(const Rect& rect)
{
    if (screen_.empty()) look();
    taken_.push_back(rect);
}

Vec2 FreeScreen::makeRoom(const Rect& wanted)
{
    if (screen_.empty()) look();
    const auto move = std::ranges::find_if(moves(), [&](Vec2 by) { return isFree(moved(wanted, by)); });
    // Nothing is reserved in this case.
    if (move == moves().end()) return {};
    taken_.push_back(moved(wanted, *move));
    return *move;
}
