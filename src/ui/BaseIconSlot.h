#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"

struct _TABLE_ITEM;

/// Item icon with name and count. IconSlot shows more details.
class BaseIconSlot : public Control
{
public:
    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelCount;
    bool tooltip = true; // a click opens the tooltip; false: the slot is part of another control, which handles clicks
    const _TABLE_ITEM* tblItem = nullptr;

    /// Shows an item. With `needCount`, shows both counts, such as "7/10". Does nothing for an unknown item.
    void SetDataItem(int32_t nItemID, int32_t count, int32_t needCount = 0);
    void SetDataItem(uint32_t iconIndex, const std::string& name, int32_t count, int32_t needCount = 0);

    void clicked() override;

    LAYOUT_FIELDS(spriteIcon, labelName, labelCount, tooltip)
    void buildParts(LayoutBuilder& builder) override;
};
