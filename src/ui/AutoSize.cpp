/*
 * Copies the size of the target to the box. With offset 20 and minimum 120, a text 80 wide gives
 * 120, and one 150 wide gives 170.
 */
#include "ui/AutoSize.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(AutoSize)
}

void AutoSize::Refresh()
{
    if (!sprite || !target) return;
    auto fitted = [](int size, float offset, float minimum) {
        size += static_cast<int>(offset);
        return minimum != 0 ? std::max(size, static_cast<int>(minimum)) : size;
    };
    if (type != AutoSizeType::height) sprite->setWidth(fitted(target->width(), offset.x, minimum.x));
    if (type != AutoSizeType::width) sprite->setHeight(fitted(target->height(), offset.y, minimum.y));
}
