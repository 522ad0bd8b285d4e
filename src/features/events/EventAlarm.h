#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

struct _TABLE_EVENT;

/// The present step of the events that follow each other, at the small map: what it brings, and the time until then.
class EventAlarm : public Component
{
public:
    Ref<Button> btnEvent;
    Ref<Sprite> spriteReward;
    Ref<Label> labelText, labelComment;
    Opt<GameObject> goFx; // there is something to take

    /// That of the small map, which is loaded for it.
    static Ref<EventAlarm> Get();

    /// The player has come into the game.
    void SetData();
    /// This is the present step now.
    void SetData(const _EVENT_DATA& event);
    /// One of all events has changed.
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
