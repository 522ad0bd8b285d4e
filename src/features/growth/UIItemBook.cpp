/*
 * Shows the equipment sets of one grade at a time, out of a list that holds those of all grades. A
 * tab handler stores its index in nTab and runs UpdateData, which activates the matching rows and
 * gathers their totals for the label. If tab 0 turns out to have no rows, the next tab is turned
 * on instead.
 */
#include "features/growth/UIItemBook.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/BookItem.h"
#include "tables/rows/GrowthRows.h"

namespace
{
PART("UI/Parts/UIItemBook.json", UIItemBook)
}

void UIItemBook::created()
{
    for (const auto& tab : toggleTab) tab->object()->setParent(uiTabTable->object(), false);
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = {this, &UIItemBook::Sort};
}

void UIItemBook::UpdateData()
{
    int32_t count = 0, totalcount = 0;
    bool isEmpty = true;
    for (const auto& item : _itemBookList) {
        // Tabs run from the highest grade down: tab 0 shows grade 7, and tab 6 shows grade 1.
        const bool isShown = item->Row().dwGrade == highestGrade - nTab;
        item->object()->setActive(isShown);
        if (!isShown) continue;
        item->UpdateData(count, totalcount);
        isEmpty = false;
    }
    if (isEmpty && nTab == 0) return UpdateTab();
    labelAmount->setText(StringMng::Format("{0}/{1}", count, totalcount));
    uiTable->repositionLater();
}

/// Hides the tab of the highest grade, which has no equipment sets, and selects the next tab.
void UIItemBook::UpdateTab()
{
    toggleTab[0]->object()->setActive(false);
    uiTabTable->repositionLater();
    toggleTab[1]->setValue(true);
}

void UIItemBook::OnTurnedOn(int32_t tab)
{
    // A toggle being switched off is ignored; otherwise the tab being left could be selected
    // again.
    if (!Toggle::current()->value()) return;
    nTab = tab;
    UpdateData();
    // Laid out at once, so that the scroll view is reset with the rows in place.
    uiTable->reposition();
    if (const auto view = uiTable->object()->getAbove<UIScrollView>()) view->resetPosition();
}

int UIItemBook::Sort(const Ref<GameObject>& a, const Ref<GameObject>& b)
{
    // A negative result puts a first, so rows ascend by dwOrder.
    return a->get<BookItem>()->Row().dwOrder - b->get<BookItem>()->Row().dwOrder;
}
