#pragma once

#include "engine/ui/Table.h"
#include "features/arena/UIArenaGradeItem.h"

/// List of all grades in the single arena, scrolled to the player's grade.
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
