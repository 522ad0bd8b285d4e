#pragma once

#include "engine/Slots.h"
#include "engine/ui/Label.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// The skill book that the player has made.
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
