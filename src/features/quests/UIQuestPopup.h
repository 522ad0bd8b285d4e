#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_Quest;

/// What a zone brings once all of it is done.
class UIQuestPopup : public UIInternalBase
{
public:
    Ref<Label> labelTitle;
    Ref<Table> uiTable;
    std::array<Ref<IconSlot>, 3> icon;
    Ref<Button> btnContinue; // closes it: all around

    /// For the zone of this quest, at an object.
    void OnOpen(const _TABLE_Quest& row, const Ref<GameObject>& anchor);
    void OnContinue();
    /// Those of a quest, one slot after the other. The rest is hidden.
    static void ShowRewards(const _TABLE_Quest& row, const std::array<Ref<IconSlot>, 3>& slots);

    LAYOUT_FIELDS(labelTitle, uiTable, icon, btnContinue)
    LAYOUT_HANDLERS(On(btnContinue, OnContinue))
};
