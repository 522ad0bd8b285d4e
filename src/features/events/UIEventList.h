#pragma once

#include "engine/ui/Table.h"
#include "features/events/UIEventListNode.h"
#include "features/events/UIEventPanel.h"

/// List of the events in a group.
class UIEventList : public Component
{
public:
    /// Marks the list items as outdated. UpdateFilter recreates them.
    void UpdateEvent() { setData = true; }
    /// Updates the list item of an event.
    void UpdateEvent(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData);
    void UpdateFilter(int32_t tab);

    Ref<UIEventPanel> uiEventPanel;
    Ref<Table> uiTable;
    Template<UIEventListNode> uiEventListNode;
    Template<UIEventListNode> uiEventListNodeComment; // with an additional description
    Template<UIEventListNode> uiEventListNodeCombine; // with items to collect

    LAYOUT_FIELDS(uiEventPanel, uiTable, uiEventListNode, uiEventListNodeComment, uiEventListNodeCombine)

protected:
    void created() override;

private:
    void SetData();
    void ShowFromTop();
    static int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);

    bool setData = true;
};
