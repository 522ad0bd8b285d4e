/*
 * Rebuilds the list of costume levels each time the object is enabled, so Open must store the row
 * before it activates the object.
 */
#include "features/growth/UIClothBookGrade.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "tables/rows/GrowthRows.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIClothBookGrade.json", UIClothBookGrade)
}

void UIClothBookGrade::Open(const _TABLE_CLOTH_BOOK* table)
{
    tblClothBook = table;
    object()->setActive(true);
}

void UIClothBookGrade::enabled()
{
    UICommon::DestroyActiveChild(uiTable->object());
    if (!tblClothBook) return;
    const auto levels = static_cast<int32_t>(tblClothBook->data.size());
    // Stops at the shorter of the two limits: a maximum of 10 with 8 data entries gives 8 items.
    for (int32_t level = 1; level <= std::min(tblClothBook->dwmax_level, levels); ++level)
        uiBaseItem.copy(uiTable->object())->SetData(tblClothBook, level);
    uiTable->reposition();
    if (const auto view = uiTable->object()->getAbove<UIScrollView>()) view->resetPosition();
}
