/*
 * Places children at the centres of equal cells, filling one line after another. place() finds the
 * grid's top left corner from the pivot, and placeOf() counts cells from there.
 */
#include "engine/ui/Grid.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(Grid)

namespace
{
COMPONENT(Grid)
}

void Grid::place(const std::vector<Ref<GameObject>>& items)
{
    const size_t lineLength = perLine > 0 ? static_cast<size_t>(perLine) : std::max<size_t>(items.size(), 1);
    // Rounds up for a partly filled last line: 7 items with 3 per line need (7 + 2) / 3 = 3 lines.
    const size_t along = std::min(lineLength, items.size()), across = (items.size() + lineLength - 1) / lineLength;
    const bool right = arrangement == Arrangement::Horizontal;
    const Vec2 whole = Widget::pivotOffset(pivot);
    // For three columns of 100 and a pivot offset of 0.5, the left edge is at -150.
    const float left = -static_cast<float>(right ? along : across) * cellWidth * whole.x;
    const float top = static_cast<float>(right ? across : along) * cellHeight * (1 - whole.y);

    for (size_t i = 0; i < items.size(); ++i) {
        const Vec2 place = placeOf(i, left, top);
        items[i]->setPosition({place.x, place.y, items[i]->position().z});
    }
}

Vec2 Grid::placeOf(size_t index, float left, float top) const
{
    const auto lineLength = static_cast<size_t>(perLine > 0 ? perLine : INT32_MAX);
    const bool right = arrangement == Arrangement::Horizontal;
    const size_t column = right ? index % lineLength : index / lineLength,
                 line = right ? index / lineLength : index % lineLength;
    return {left + (static_cast<float>(column) + 0.5f) * cellWidth,
            top - (static_cast<float>(line) + 0.5f) * cellHeight};
}
