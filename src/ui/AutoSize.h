#pragma once

#include "engine/ui/Widget.h"

ENUM(AutoSizeType, int32_t, width = 1, height, both)

/// Makes a box as large as a text, and somewhat larger: each time that it is shown, and when it is told to.
class AutoSize : public Component
{
public:
    Ref<Widget> sprite; // the box
    Ref<Widget> target; // the text
    Vec3 offset;        // how much larger
    Vec3 minimum;       // 0: none
    AutoSizeType type = AutoSizeType::height;

    void Refresh();

    LAYOUT_FIELDS(sprite, target, offset, minimum, type)

protected:
    void enabled() override { Refresh(); }
};
