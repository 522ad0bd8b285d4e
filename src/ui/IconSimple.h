#pragma once

#include "engine/Layout.h"
#include "engine/ui/Sprite.h"

/// Icon without name or count.
class IconSimple : public Component
{
public:
    Opt<Sprite> spriteIcon;

    void Set(uint32_t iconIndex, bool circle);

    LAYOUT_FIELDS(spriteIcon)
};
