#include "engine/ui/Grid.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(Grid)
}

void Grid::place(const std::vector<Ref<GameObject>>& items)
{
    const size_t lineLength = perLine > 0 ? static_cast<size_t>(perLine) : std::max<size_t>(items.size(), 1);
    const size_t along = std::min(lineLength, items.size()), across = (items.size() + lineLength - 1) / lineLength;
    const bool right = arrangement == Arrangement::Horizontal;
    auto last = [](size_t count) { return static_cast<float>(std::max<size_t>(count, 1) - 1); };
    const Vec2 whole = Widget::pivotOffset(pivot);
    const float left = -last(right ? along : across) * cellWidth * whole.x;
    const float top = last(right ? across : along) * cellHeight * (1 - whole.y);

    for (size_t i = 0; i < items.size(); ++i) {
        const auto inLine = static_cast<float>(i % lineLength), line = static_cast<float>(i / lineLength);
        items[i]->setPosition({left + (right ? inLine : line) * cellWidth, top - (right ? line : inLine) * cellHeight,
                               items[i]->position().z});
    }
}
