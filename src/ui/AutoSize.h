#pragma once

#include "engine/ui/Widget.h"

ENUM(AutoSizeType, int32_t, width = 1, height, both)

/// Resizes a box to the size of a text plus an offset, when it is shown and on Refresh().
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
