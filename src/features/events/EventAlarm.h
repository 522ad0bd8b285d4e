#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

struct _TABLE_EVENT;

/// Widget beside the minimap with the goal and the reward of the current step in the event chain.
class EventAlarm : public Component
{
public:
    Ref<Button> btnEvent;
    Ref<Sprite> spriteReward;
    Ref<Label> labelText, labelComment;
    Opt<GameObject> goFx; // effect while the reward can be claimed

    /// Returns this widget of the minimap. Loads the minimap if necessary.
    static Ref<EventAlarm> Get();

    /// Shows the current step from the player's record.
    void SetData();
    /// Shows `event` as the current step. Shows nothing if the event is completed or not running.
    void SetData(const _EVENT_DATA& event);
    /// Updates the widget if `event` is the current step.
    void UpdateData(const _EVENT_DATA& event);
    void UpdateLanguage();

    void OnClickButton();

    LAYOUT_FIELDS(btnEvent, spriteReward, labelText, labelComment, goFx)
    LAYOUT_HANDLERS(On(btnEvent, OnClickButton))

protected:
    void created() override { SetState(eEVENTSTATE::EVENTSTATE_COMPLETE); }

private:
    void SetState(eEVENTSTATE state);
    void SetRemainTime(int32_t remainTime);

    const _TABLE_EVENT* tblEvent = nullptr;
};
