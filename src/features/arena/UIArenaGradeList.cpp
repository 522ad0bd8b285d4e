/*
 * Creates an item for each grade once, and scrolls to the player's grade whenever the list is
 * enabled.
 */
#include "features/arena/UIArenaGradeList.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaGradeList)
}

void UIArenaGradeList::created()
{
    const auto tables = TableManager::instance();
    // Grade 0 gets no item, so for a player with that grade ShowOwnGrade finds nothing and doesn't
    // scroll.
    for (const _TABLE_ARENA_GRADE* row : tables->Query("dwID != 0", tables->mTableArenaGrade))
        uiGradeItemBase.copy(uiTable->object())->SetData(*row);
}

// Scrolling needs the items in their final places, so it waits a frame for the layout.
void UIArenaGradeList::enabled() { CoroutineAgent::OnNextFrameRoutine({this, &UIArenaGradeList::ShowOwnGrade}); }

void UIArenaGradeList::ShowOwnGrade()
{
    const int32_t own = ArenaManager::ArenaSingleData().nHonorGrade;
    for (const auto& row : uiTable->object()->getAllBelow<UIArenaGradeItem>())
        if (row->grade == own) return UICommon::SetDragContent(uiTable, row->object(), false);
}
