/*
 * Hides characters by making their vertices transparent after the label has filled its geometry,
 * so the remaining text keeps its place.
 */
#include "ui/ColorFilter.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(ColorFilter)
}

void ColorFilter::started()
{
    const auto label = object()->get<Label>();
    if (!label) return;
    label->onPostFill.add({this, &ColorFilter::OnPostFillFilter});
    // Makes the label fill again, now with the filter attached.
    label->markChanged();
}

void ColorFilter::OnPostFillFilter(Widget& widget, size_t first, Geometry& geometry)
{
    const auto& label = static_cast<const Label&>(widget);
    std::vector<bool> hidden;
    bool inside = false;
    for (const auto& character : label.characters()) {
        // For "a[b]c", only b stays visible; with inverse, "a[]c" does.
        const bool opens = character.code == '[', closes = character.code == ']';
        // Brackets count as surrounding text.
        hidden.push_back(inverse ? inside && !opens && !closes : !inside || closes);
        inside = opens || (inside && !closes);
    }
    // Each quad has four vertices, so vertices 4 to 7 belong to quad 1.
    for (size_t i = first; i < geometry.vertices.size(); ++i)
        if (hidden.at(label.characterOfQuad(i / 4))) geometry.vertices[i].color.a = 0;
}
