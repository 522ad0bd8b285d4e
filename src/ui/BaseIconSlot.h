#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"

struct _TABLE_ITEM;

/// An item with its name and how many there are; nothing more. See ui/IconSlot.h for all the rest.
class BaseIconSlot : public Control
{
public:
    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelCount;
    bool tooltip = true; // a click opens it; without, the layout has it as a part of something else that is clicked
    const _TABLE_ITEM* tblItem = nullptr;

    /// With a needed count, both, in green when there are enough. An unknown item changes nothing.
    void SetDataItem(int32_t nItemID, int32_t count, int32_t needCount = 0);
    void SetDataItem(uint32_t iconIndex, const std::string& name, int32_t count, int32_t needCount = 0);

    void clicked() override;

    LAYOUT_FIELDS(spriteIcon, labelName, labelCount, tooltip)
    void buildParts(LayoutBuilder& builder) override;
};
