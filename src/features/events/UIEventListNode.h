#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/User.h"
#include "ui/IconSlot.h"

struct _TABLE_EVENT;

/// List item of an event, with its goal and rewards.
class UIEventListNode : public Component
{
public:
    int32_t EventID = 0;
    eEVENTSTATE curState{};

    void SetData(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData);
    /// Sort order: negative if `a` comes first. Events with a reward to claim come first.
    static int Compare(const UIEventListNode& a, const UIEventListNode& b);

    Opt<Sprite> imgIcon;
    Ref<Label> labelComment;
    Opt<Label> labelSubComment;
    std::array<Opt<IconSlot>, 2> uiItemCollect;
    Opt<Table> tableRewardList;
    Opt<IconSlot> uiItemReward; // first reward
    Ref<Button> btnReward;
    Opt<Sprite> imgComplete;

    void OnClickReward();

    LAYOUT_FIELDS(imgIcon, labelComment, labelSubComment, uiItemCollect, tableRewardList, uiItemReward, btnReward,
                  imgComplete)
    LAYOUT_HANDLERS(On(btnReward, OnClickReward))

protected:
    void updated() override; // detects changes by a daily reset or a reconnect

private:
    void SetEventIcon(const _TABLE_EVENT& tblEvent);
    void SetItemIcon(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData);
    void SetButtonState(eEVENTSTATE state);
};
