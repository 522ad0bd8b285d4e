#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/Unbuilt.h"

/// An item with its name and how many there are.
class BaseIconSlot : public Component
{
public:
    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelCount;

    void SetDataItem(uint32_t iconIndex, const std::string& name, int32_t count, int32_t needCount) { UNBUILT(); }

    LAYOUT_FIELDS(spriteIcon, labelName, labelCount)
};
