#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/quests/UIMainQuestListSubItem.h"

struct _TABLE_Quest;

/// List item of a zone. Expanding the item shows the quests of the zone.
class UIMainQuestListItem : public UIInternalBase
{
public:
    Ref<Toggle> toggle;
    Ref<Label> labelIndex, labelName;
    Ref<GameObject> clear; // zone completed
    Ref<Table> subTable;
    Template<UIMainQuestListSubItem> subItem;

    const _TABLE_Quest* qData = nullptr;

    /// Shows the zone of the quest `row`, with its quests of type `questType`. The zone is marked as completed if `row` is
    /// completed. If `row` is null, updates the displayed zone.
    void SetData(int32_t questType, const _TABLE_Quest* row);

    LAYOUT_FIELDS(toggle, labelIndex, labelName, clear, subTable, subItem)
};
