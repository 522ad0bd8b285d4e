#pragma once

#include "engine/Slots.h"
#include "features/items/AbilityRows.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// Card with a crafted item and its abilities.
class UIItemMakingResult : public UIInternalBase
{
public:
    using UIInternalBase::OnOpen;
    void OnOpen(const _ITEM_DATA& item);
    void OnClose() override;
    Action onResultDone; // when the card closes

    Ref<IconSlot> resultSlot;
    Ref<Label> labelName;
    Ref<AbilityRows> abilities;

    LAYOUT_FIELDS(resultSlot, labelName, abilities)
    LAYOUT_HANDLERS(OnClose)
};
