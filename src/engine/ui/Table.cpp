/*
 * Arranges children in a grid around the object's position. One pass measures each child and finds
 * column widths and row heights. A second pass turns these into cell corners and moves the
 * children, so all sizes must be known before the first child moves.
 */
#include "engine/ui/Table.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"

LAYOUT_COMPILED_HERE(Table)

namespace
{
COMPONENT(Table)
}

void Table::place(const std::vector<Ref<GameObject>>& items)
{
    // At least 1, so that the divisions by perLine also work without items.
    const size_t all = std::max<size_t>(items.size(), 1);
    const size_t perLine = columns > 0 ? std::min(static_cast<size_t>(columns), all) : all;
    std::vector<Rect> sizes; // relative to the object's position
    // Rows are rounded up: 7 items with 3 per line give (7 + 2) / 3 = 3 rows.
    std::vector<float> widths(perLine), heights((items.size() + perLine - 1) / perLine);
    for (size_t i = 0; i < items.size(); ++i) {
        const Vec2 origin(items[i]->position());
        // An item without widget bounds counts as a point at its own position.
        const Rect bounds = widgetBounds(object(), items[i]).value_or(Rect{origin.x, origin.y, origin.x, origin.y});
        sizes.push_back({bounds.x0 - origin.x, bounds.y0 - origin.y, bounds.x1 - origin.x, bounds.y1 - origin.y});
        widths[i % perLine] = std::max(widths[i % perLine], bounds.width());
        heights[i / perLine] = std::max(heights[i / perLine], bounds.height());
    }
    if (items.empty()) return;

    const size_t used = std::min(perLine, items.size());
    auto sum = [](const std::vector<float>& parts, size_t count, float gap) {
        float total = gap * static_cast<float>(std::max<size_t>(count, 1) - 1);
        for (size_t i = 0; i < count; ++i) total += parts[i];
        return total;
    };
    const float width = sum(widths, used, padding.x), height = sum(heights, heights.size(), padding.y);
    const Vec2 whole = Widget::pivotOffset(pivot), cell = Widget::pivotOffset(cellAlignment);
    const float left = -width * whole.x, top = height * (1 - whole.y);

    for (size_t i = 0; i < items.size(); ++i) {
        const size_t column = i % perLine, line = i / perLine;
        // The sum holds only the gaps between earlier columns. The gap before this one is added
        // here: column 2 gets two widths, one gap, and one more.
        const float x = left + sum(widths, column, padding.x) + (column > 0 ? padding.x : 0);
        const float above = sum(heights, line, padding.y) + (line > 0 ? padding.y : 0);
        const float bottom = upwards ? top - height + above : top - above - heights[line];
        const Rect& size = sizes[i];
        // Subtracting size.x0 puts the child's left edge, not its origin, at x. Spare room is
        // shared out by cell: a child 60 wide in a column of 100 moves by 20 if cell.x is 0.5.
        items[i]->setPosition({x - size.x0 + (widths[column] - size.width()) * cell.x,
                               bottom - size.y0 + (heights[line] - size.height()) * cell.y, items[i]->position().z});
    }
}
