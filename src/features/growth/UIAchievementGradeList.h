/*
 * Declares a component that fills its table with grade items on creation and scrolls to the
 * player's grade each time it is enabled.
 */
#pragma once

#include "engine/ui/Table.h"
#include "features/growth/AchievementGradeItem.h"

/// List of all achievement grades, scrolled horizontally.
class UIAchievementGradeList : public Component
{
public:
    Ref<Table> uiTable;
    Template<AchievementGradeItem> baseAchievementGradeItem;

    LAYOUT_FIELDS(uiTable, baseAchievementGradeItem)

protected:
    void created() override;
    void enabled() override;

private:
    Task ShowOwnGrade();
};
