/*
 * Walks through the touch areas below a window, converts them to world rectangles, and collects a
 * line of text for each problem, so an empty result means a good layout. Areas that pass the
 * filters are compared with those accepted before them, which reports a pair once. A UIRoot must
 * exist, as its active size gives the screen's borders.
 */
#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

/// Returns layout problems of the visible controls of `window`, such as overlaps. Controls of different panels may overlap
/// unless `sideBySide` is set.
inline std::string problemsOfTouchables(const Ref<GameObject>& window, bool sideBySide = false)
{
    constexpr float leastSide = 34; // of the smallest icon
    const auto root = UIRoot::find();
    // Half the screen plus one unit of tolerance, since world coordinates start in the middle.
    const float w = static_cast<float>(root->activeWidth()) / 2 + 1,
                h = static_cast<float>(root->activeHeight()) / 2 + 1;
    struct Touchable
    {
        Ref<GameObject> object;
        Ref<Panel> panel;
        Rect rect;
    };
    std::vector<Touchable> all;
    std::string problems;
    // Builds a path such as "window/list/row" for the messages. It leaves out the topmost object,
    // which has no parent.
    auto place = [](const GameObject& object) {
        std::string path = object.name;
        for (auto at = object.parent(); at && at->parent(); at = at->parent()) path = at->name + "/" + path;
        return path;
    };
    for (const auto& area : window->getAllBelow<TouchArea>()) {
        const auto object = area->object();
        const auto control = object->get<Control>();
        const auto widget = object->get<Widget>();
        if (!area->isEnabled() || !control || !widget || widget->finalAlpha() < 0.01f) continue;
        const Vec2 low(object->toWorld({area->rect().x0, area->rect().y0}));
        const Vec2 high(object->toWorld({area->rect().x1, area->rect().y1}));
        const Rect rect{low.x, low.y, high.x, high.y};
        const auto panel = object->getAbove<Panel>();
        if (rect.width() > 1.9f * w && rect.height() > 1.9f * h) continue; // a full-screen area that closes the window
        const auto clip = panel ? panel->worldClip() : std::nullopt;
        // Partly or fully clipped controls skip the checks below. Being cut at the top or bottom
        // is accepted as scrolling; at the sides it is a problem unless a list can move
        // horizontally.
        if (clip && clip->common(rect) != rect) {
            const auto list = object->getAbove<UIScrollView>();
            const bool isCut = rect.x0 < clip->x0 - 1 || rect.x1 > clip->x1 + 1;
            if (isCut && !(list && list->canMoveHorizontally())) problems += place(*object) + " is cut off\n";
            continue;
        }
        if (rect.width() < leastSide || rect.height() < leastSide) problems += place(*object) + " is too small\n";
        if (rect.common({-w, -h, w, h}) != rect) problems += place(*object) + " is not on the screen\n";
        for (const Touchable& other : all) {
            const Rect common = rect.common(other.rect);
            // A button inside another control overlaps it on purpose.
            const bool related = object->isBelow(other.object) || other.object->isBelow(object);
            if (!related && (sideBySide || panel == other.panel) && common.width() > 1 && common.height() > 1)
                problems += place(*object) + " lies on " + place(*other.object) + "\n";
        }
        all.push_back({object, panel, rect});
    }
    return problems;
}
