/*
 * Builds the list items from the player's events and shows those of the selected tab. UpdateFilter
 * first lets SetData rebuild outdated items, then switches them on or off by group and requests a
 * layout that ends in ShowFromTop. The table orders the items through Sort, which relies on each
 * of them having a UIEventListNode.
 */
#include "features/events/UIEventList.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIScrollView.h"
#include "features/events/InterEvent.h"
#include "player/User.h"
#include "tables/rows/EventRows.h"
#include "tables/TableManager.h"
#include "ui/FilterComponent.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIEventList)
}

void UIEventList::created()
{
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = {&UIEventList::Sort};
}

void UIEventList::SetData()
{
    // The exchange clears the mark, so a change of tab reuses the items until UpdateEvent() sets
    // it again.
    if (!std::exchange(setData, false)) return;
    // Setting EventID to 0 marks an item as discarded. UpdateFilter skips such items, so it can't
    // show one again that is still below the table.
    for (const auto& row : uiTable->object()->getAllBelow<UIEventListNode>(true))
        if (std::exchange(row->EventID, 0) != 0) UICommon::HideDestroy(row->object());
    for (const _EVENT_DATA& event : user().EventData) {
        const _TABLE_EVENT* const row =
            event.nEventID ? TableManager::instance()->mTableEvent.Find(event.nEventID) : nullptr;
        if (!row || row->dwMainEventGroup == InterEvent::Wheel || row->dwMainEventGroup == InterEvent::Chain) continue;
        // A nonzero dwCount takes precedence, so a collection event that has one uses the comment
        // template.
        const auto& node = row->dwCount != 0                                 ? uiEventListNodeComment
                           : row->dwMainEventGroup == InterEvent::Collection ? uiEventListNodeCombine
                                                                             : uiEventListNode;
        const auto copy = node.copy(uiTable->object());
        copy->SetData(*row, event);
        // Kept on the item because UpdateFilter compares it with the tab without another table
        // lookup.
        copy->object()->getOrAdd<FilterComponent>()->filter = row->dwMainEventGroup;
    }
}

void UIEventList::UpdateFilter(int32_t tab)
{
    SetData();
    for (const auto& row : uiTable->object()->getAllBelow<UIEventListNode>(true))
        if (row->EventID != 0) row->object()->setActive(row->object()->get<FilterComponent>()->filter == tab);
    RequestLayout({this, &UIEventList::ShowFromTop}); // after the layout of new list items
    uiEventPanel->SetData(tab);
}

void UIEventList::ShowFromTop()
{
    uiTable->reposition();
    uiTable->object()->getAbove<UIScrollView>()->resetPosition();
}

void UIEventList::UpdateEvent(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData)
{
    for (const auto& row : uiTable->object()->getAllBelow<UIEventListNode>(true))
        if (row->EventID == eventData.nEventID) return row->SetData(tblEvent, eventData);
}

int UIEventList::Sort(const Ref<GameObject>& a, const Ref<GameObject>& b)
{
    return UIEventListNode::Compare(*a->get<UIEventListNode>(), *b->get<UIEventListNode>());
}
