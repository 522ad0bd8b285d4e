#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/quests/UIMainQuestListSubItem.h"

struct _TABLE_Quest;

/// List item of a zone. Its quests are visible while it is expanded.
class UIMainQuestListItem : public UIInternalBase
{
public:
    Ref<Toggle> toggle;
    Ref<Label> labelIndex, labelName;
    Ref<GameObject> clear; // zone completed
    Ref<Table> subTable;
    Template<UIMainQuestListSubItem> subItem;

    const _TABLE_Quest* qData = nullptr;

    /// Shows a zone and its quests of type `questType`. `row`: a quest of the zone; null: updates the current zone.
    void SetData(int32_t questType, const _TABLE_Quest* row);

    LAYOUT_FIELDS(toggle, labelIndex, labelName, clear, subTable, subItem)
};
