#pragma once

#include "engine/ui/Widget.h"

ENUM(AutoSizeType, int32_t, width = 1, height, both)

/// Adapts the size of a box to its text.
class AutoSize : public Component
{
public:
    Ref<Widget> sprite; // the box to resize
    Ref<Widget> target; // the text
    Vec3 offset;        // added to the size of the text
    Vec3 minimum;       // 0: no minimum
    AutoSizeType type = AutoSizeType::height;

    void Refresh();

    LAYOUT_FIELDS(sprite, target, offset, minimum, type)

protected:
    void enabled() override { Refresh(); }
};
