#pragma once

#include "engine/ui/Table.h"
#include "features/arena/UIArenaGradeItem.h"

/// All grades of the single arena, with the player's own one in view.
class UIArenaGradeList : public Component
{
public:
    Template<UIArenaGradeItem> uiGradeItemBase;
    Ref<Table> uiTable;

    LAYOUT_FIELDS(uiGradeItemBase, uiTable)

protected:
    void created() override;
    void enabled() override;

private:
    void ShowOwnGrade();
};
