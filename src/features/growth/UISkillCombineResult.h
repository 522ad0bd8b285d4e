/*
 * Declares the panel that ShowResult opens with an item and OnClickOK hides and empties again.
 */
#pragma once

#include "engine/ui/Label.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// Result panel with the crafted skill book.
class UISkillCombineResult : public UIInternalBase
{
public:
    void ShowResult(const Held<_ITEM_DATA>& item);
    void OnClickOK();

    Ref<IconSlot> iconSlot;
    Ref<Label> labelName;

    LAYOUT_FIELDS(iconSlot, labelName)
    LAYOUT_HANDLERS(OnClickOK)
};
