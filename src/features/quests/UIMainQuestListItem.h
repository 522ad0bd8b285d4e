#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/quests/UIMainQuestListSubItem.h"

struct _TABLE_Quest;

/// A zone with its quests, which show while it is open.
class UIMainQuestListItem : public UIInternalBase
{
public:
    Ref<Toggle> toggle;
    Ref<Label> labelIndex, labelName;
    Ref<GameObject> clear; // it is done
    Ref<Table> subTable;
    Template<UIMainQuestListSubItem> subItem;

    const _TABLE_Quest* qData = nullptr;

    /// The zone of this quest, with its quests of a type; null: the same again.
    void SetData(int32_t questType, const _TABLE_Quest* row);

    LAYOUT_FIELDS(toggle, labelIndex, labelName, clear, subTable, subItem)
};
