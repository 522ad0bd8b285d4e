#pragma once

#include "engine/Slots.h"
#include "features/items/AbilityRows.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// A card with an item that has been made, for whoever wants to show it: crafting itself only tells its name.
class UIItemMakingResult : public UIInternalBase
{
public:
    using UIInternalBase::OnOpen;
    void OnOpen(const _ITEM_DATA& item);
    void OnClose() override;
    Action onResultDone; // when it has been closed

    Ref<IconSlot> resultSlot;
    Ref<Label> labelName;
    Ref<AbilityRows> abilities;

    LAYOUT_FIELDS(resultSlot, labelName, abilities)
    LAYOUT_HANDLERS(OnClose)
};
