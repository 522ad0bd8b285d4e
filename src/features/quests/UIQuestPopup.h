#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_Quest;

/// Popup with the rewards for completing a zone.
class UIQuestPopup : public UIInternalBase
{
public:
    Ref<Label> labelTitle;
    Ref<Table> uiTable;
    std::array<Ref<IconSlot>, 3> icon;
    Ref<Button> btnContinue; // covers the screen; closes the popup

    /// Opens the popup at `anchor`, for the zone of this quest.
    void OnOpen(const _TABLE_Quest& row, const Ref<GameObject>& anchor);
    void OnContinue();
    /// Shows the rewards of a quest, one per slot. Hides the slots without a reward.
    static void ShowRewards(const _TABLE_Quest& row, const std::array<Ref<IconSlot>, 3>& slots);

    LAYOUT_FIELDS(labelTitle, uiTable, icon, btnContinue)
    LAYOUT_HANDLERS(On(btnContinue, OnContinue))
};
