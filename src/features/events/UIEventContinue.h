#pragma once

#include "engine/ui/Table.h"
#include "features/events/UIEventContinueNode.h"
#include "features/events/UIEventPanel.h"
#include "features/quests/UIDungeonIcon.h"

/// Panel with the steps of the event chain, drawn as a path.
class UIEventContinue : public Component
{
public:
    /// Returns the player's current step in the event chain, or the last step after the chain is complete. Null if the player
    /// has no event chain.
    static _EVENT_DATA* CurrentEventID();

    /// Updates the steps after a change, and keeps the selection.
    void UpdateEvent();
    /// Updates the steps, and selects the step `selectEvent`. 0 selects the current step.
    void UpdateEvent(int32_t selectEvent);
    /// Claims the reward of a step. If there is none to claim, shows the step's details.
    void SelectEvent(int32_t eventID);

    /// Details of the selected step.
    class UIEventContinueInfo : public Component
    {
    public:
        Ref<Label> labelTitle, labelComment;
        Ref<Label> labelTake; // visible while the reward can be claimed
        Ref<UIDungeonIcon> uiItemReward;

        const _TABLE_EVENT* SetEventInfo(int32_t eventID);
        void SetEventInfo(const _EVENT_DATA& eventData);

        LAYOUT_FIELDS(labelTitle, labelComment, labelTake, uiItemReward)
    };

    Ref<UIEventPanel> uiEventPanel;
    Ref<Table> uiTable;
    Template<UIEventContinueNode> uiEventContinueNode;
    Ref<GameObject> spriteActive, spriteSelect; // marks on the current and the selected step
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
