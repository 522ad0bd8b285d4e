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
    const size_t along = std::min(lineLength, items.size()), across = (items.size() + lineLength - 1) / lineLength;
    const bool right = arrangement == Arrangement::Horizontal;
    const Vec2 whole = Widget::pivotOffset(pivot);
    const float left = -static_cast<float>(right ? along : across) * cellWidth * whole.x;
    const float top = static_cast<float>(right ? across : along) * cellHeight * (1 - whole.y);

    for (size_t i = 0; i < items.size(); ++i) {
        const size_t column = right ? i % lineLength : i / lineLength, line = right ? i / lineLength : i % lineLength;
        items[i]->setPosition({left + (static_cast<float>(column) + 0.5f) * cellWidth,
                               top - (static_cast<float>(line) + 0.5f) * cellHeight, items[i]->position().z});
    }
}
