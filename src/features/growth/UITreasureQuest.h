#pragma once

#include "features/quests/UIMainQuestListItem.h"

class UIReposition;

/// Page for the treasure quests, grouped by zone. At most one zone is expanded.
class UITreasureQuest : public UIInternalBase
{
public:
    void UpdateData();
    void ItemOnClick();

    Ref<Table> uiTable;
    Template<UIMainQuestListItem> Item;

    LAYOUT_FIELDS(uiTable, Item)

protected:
    void created() override;

private:
    Ref<UIReposition> uiReposition;
    std::vector<Ref<UIMainQuestListItem>> _ItemList;
};
LAYOUT_COMPILED_ONCE(UITreasureQuest)
