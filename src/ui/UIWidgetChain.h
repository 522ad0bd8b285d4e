#pragma once

#include "engine/ui/Widget.h"

/// Places its object between a widget and a point, like the tip of a speech balloon.
class UIWidgetChain : public Component
{
public:
    Ref<Widget> from; // null: the object is hidden
    Vec3 toWorldPosition;
    float rate = 0; // 0: at the edge, 1: at the point

    void Reposition();

    LAYOUT_FIELDS(rate)
};
