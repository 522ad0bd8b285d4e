#pragma once

#include "engine/ui/Table.h"
#include "features/events/UIEventContinueNode.h"
#include "features/events/UIEventPanel.h"
#include "features/quests/UIDungeonIcon.h"

/// Events that follow each other: a path over a board, whose pages are turned as the player goes on.
class UIEventContinue : public Component
{
public:
    /// The present step; null when there is none. It stays when all is done.
    static _EVENT_DATA* CurrentEventID();

    /// The step has changed. What the player has chosen stays.
    void UpdateEvent();
    /// With this step chosen; 0: the present one.
    void UpdateEvent(int32_t selectEvent);
    /// Takes the reward, or tells of the step.
    void SelectEvent(int32_t eventID);

    /// What there is to know of the chosen step.
    class UIEventContinueInfo : public Component
    {
    public:
        Ref<Label> labelTitle, labelComment;
        Ref<UIDungeonIcon> uiItemReward;

        const _TABLE_EVENT* SetEventInfo(int32_t eventID);
        void SetEventInfo(const _EVENT_DATA& eventData);

        LAYOUT_FIELDS(labelTitle, labelComment, uiItemReward)
    };

    Ref<UIEventPanel> uiEventPanel;
    Ref<Table> uiTable;
    Template<UIEventContinueNode> uiEventContinueNode;
    Ref<GameObject> spriteActive, spriteSelect; // mark the present step, and the chosen one
    Ref<UIEventContinueInfo> uiEventContinueInfo;

    LAYOUT_FIELDS(uiEventPanel, uiTable, uiEventContinueNode, spriteActive, spriteSelect, uiEventContinueInfo)

protected:
    void created() override;
    void enabled() override;
    void updated() override;

private:
    void SetData();
    void OnTaken(const _EVENT_DATA& next);

    static constexpr int32_t numPerPage = 18;
    int32_t startID = 0;
    int32_t selectEvent = 0;
    _EVENT_DATA shown;
};
