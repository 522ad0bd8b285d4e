/*
 * Creates one item for each grade in the table, once, and scrolls to the player's own grade
 * whenever the list is enabled. The items are not rebuilt afterwards; only the scroll position
 * follows the grade. The scrolling runs as a task that waits for the next frame before it measures
 * any item.
 */
#include "features/growth/UIAchievementGradeList.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"

namespace
{
COMPONENT(UIAchievementGradeList)
}

void UIAchievementGradeList::created()
{
    const auto tables = TableManager::instance();
    int32_t count = 0;
    for (const _TABLE_AchieveGrade* grade : tables->Query("dwID != 0", tables->mTableAchieveGrade)) {
        const auto row = baseAchievementGradeItem.copy(uiTable->object());
        row->object()->name = StringMng::Format("baseAchievementGradeItem{0:00}", count++);
        row->SetData(*grade);
    }
    uiTable->reposition();
}

void UIAchievementGradeList::enabled() { startTask(ShowOwnGrade()); }

/// Scrolls to the player's grade.
Task UIAchievementGradeList::ShowOwnGrade()
{
    constexpr float strength = 10;
    co_await NextFrame();
    const auto view = uiTable->object()->getAbove<UIScrollView>();
    for (const auto& row : uiTable->items()) {
        // If no item has the player's grade, the loop ends and the view stays where it is.
        if (row->get<AchievementGradeItem>()->grade != user().nPoint[+ePOINT::ACHIEVEGRADE]) continue;
        const auto bounds = widgetBounds(view->object(), row);
        // Without bounds the offset is 0, which the threshold below treats as already in view.
        const float offset = bounds ? view->panel()->constrainOffset(*bounds).x : 0;
        if (offset * offset > 0.1f) view->springTo(Vec2(view->object()->position()) + Vec2{offset, 0}, strength);
        co_return;
    }
}
