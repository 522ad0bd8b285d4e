#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"

/// Returns the rectangle around the label's characters, without spaces, in world coordinates. Returns nullopt if there are no
/// such characters.
inline std::optional<Rect> lettersOf(const Label& label)
{
    std::optional<Rect> letters;
    for (const Label::Character& character : label.characters()) {
        if (character.code == ' ') continue;
        const Rect& box = character.box;
        const Vec2 low(label.object()->toWorld({box.x0, box.y0})), high(label.object()->toWorld({box.x1, box.y1}));
        letters = letters ? letters->with(low).with(high) : Rect{low.x, low.y, low.x, low.y}.with(high);
    }
    return letters;
}

/// Returns layout problems of the visible texts in the hierarchy of `below`: too small, off the screen, or overlapping. A text
/// may lie completely on a button.
inline std::string problemsOfTexts(const Ref<GameObject>& below)
{
    constexpr float slack = 3; // characters are lower than their lines
    constexpr int leastSize = 14;
    const auto root = UIRoot::find();
    const float w = static_cast<float>(root->activeWidth()) / 2, h = static_cast<float>(root->activeHeight()) / 2;
    struct Thing
    {
        std::string name;
        Ref<GameObject> object;
        Rect rect;
        bool isText;
    };
    std::vector<Thing> all;
    std::string problems;
    for (const auto& area : below->getAllBelow<TouchArea>()) {
        const auto widget = area->object()->get<Widget>();
        if (!area->isEnabled() || !area->object()->get<Control>() || !widget || widget->finalAlpha() < 0.01f) continue;
        const Vec2 low(area->object()->toWorld({area->rect().x0, area->rect().y0}));
        const Vec2 high(area->object()->toWorld({area->rect().x1, area->rect().y1}));
        if (high.x - low.x >= 1.9f * w) continue;
        const Rect rect{low.x, low.y, high.x, high.y};
        const auto clip = widget->panel() ? widget->panel()->worldClip() : std::nullopt;
        all.push_back({area->object()->name, area->object(), clip ? clip->common(rect) : rect, false});
    }
    for (const auto& label : below->getAllBelow<Label>()) {
        const auto letters = label->finalAlpha() < 0.1f ? std::nullopt : lettersOf(*label);
        if (!letters) continue;
        const auto clip = label->panel() ? label->panel()->worldClip() : std::nullopt;
        if (clip && clip->common(*letters) != *letters) continue; // moving, or scrolled out of view
        const Thing text{"\"" + label->text() + "\"", label->object(), *letters, true};
        if (label->finalFontSize() < leastSize)
            problems += text.name + " is too small: " + std::to_string(label->finalFontSize()) + "\n";
        if (text.rect.common({-w, -h, w, h}) != text.rect) problems += text.name + " is not on the screen\n";
        for (const Thing& other : all) {
            const Rect common = text.rect.common(other.rect);
            if (common.width() <= slack || common.height() <= slack || text.object->isBelow(other.object)) continue;
            if (other.isText || common != text.rect) problems += text.name + " lies on " + other.name + "\n";
        }
        all.push_back(text);
    }
    return problems;
}
