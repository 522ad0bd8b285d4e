#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

/// An item with its name and how many there are.
class BaseIconSlot : public Component
{
public:
    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelCount;

    /// With a needed count, both, in green when there are enough.
    void SetDataItem(uint32_t iconIndex, const std::string& name, int32_t count, int32_t needCount = 0);

    LAYOUT_FIELDS(spriteIcon, labelName, labelCount)
};
