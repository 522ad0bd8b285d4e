#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/User.h"
#include "ui/IconSlot.h"

struct _TABLE_EVENT;

/// An event: what it asks for, and what it gives.
class UIEventListNode : public Component
{
public:
    int32_t EventID = 0;
    eEVENTSTATE curState{};

    void SetData(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData);
    /// Below 0 when the first comes before the second: those with a reward to take, then those that go on.
    static int Compare(const UIEventListNode& a, const UIEventListNode& b);

    Opt<Sprite> imgIcon;
    Ref<Label> labelComment;
    Opt<Label> labelSubComment;
    std::array<Opt<IconSlot>, 2> uiItemCollect;
    Opt<Table> tableRewardList;
    Opt<IconSlot> uiItemReward; // the first one in it
    Ref<Button> btnReward;
    Opt<Sprite> imgComplete;

    void OnClickReward();

    LAYOUT_FIELDS(imgIcon, labelComment, labelSubComment, uiItemCollect, tableRewardList, uiItemReward, btnReward,
                  imgComplete)
    LAYOUT_HANDLERS(On(btnReward, OnClickReward))

protected:
    void updated() override; // at midnight, or when the line has dropped

private:
    void SetEventIcon(const _TABLE_EVENT& tblEvent);
    void SetItemIcon(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData);
    void SetButtonState(eEVENTSTATE state);
};
