#pragma once

#include "engine/ui/Table.h"
#include "features/events/UIEventListNode.h"
#include "features/events/UIEventPanel.h"

/// The events of a group.
class UIEventList : public Component
{
public:
    /// They are made anew before they show next.
    void UpdateEvent() { setData = true; }
    /// This one has changed.
    void UpdateEvent(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData);
    void UpdateFilter(int32_t tab);

    Ref<UIEventPanel> uiEventPanel;
    Ref<Table> uiTable;
    Template<UIEventListNode> uiEventListNode;
    Template<UIEventListNode> uiEventListNodeComment; // says more than its goal
    Template<UIEventListNode> uiEventListNodeCombine; // asks for things

    LAYOUT_FIELDS(uiEventPanel, uiTable, uiEventListNode, uiEventListNodeComment, uiEventListNodeCombine)

protected:
    void created() override;

private:
    void SetData();
    void ShowFromTop();
    static int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);

    bool setData = true;
};
