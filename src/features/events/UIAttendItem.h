#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/protocol/Enums.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_ATTEND;

/// Attendance reward for a day, or for a number of minutes played.
class UIAttendItem : public UIInternalBase
{
public:
    int32_t attendID = 0;
    int32_t attendType = 0;
    int32_t index = -1; // day of the week or month
    eATTENDSTATE eventState{};

    void SetData(const _TABLE_ATTEND& tblAttend, int32_t index);
    void SetState(eATTENDSTATE state);
    /// Shows that the player has just claimed the reward.
    void SetStateComplete();
    void OnClick();

    Ref<IconSlot> iconSlot;
    Ref<Label> labelDate;
    Ref<GameObject> goReady;    // the reward can be claimed
    Ref<GameObject> goComplete; // stamp on a claimed reward
    Ref<Button> button;

    LAYOUT_FIELDS(iconSlot, labelDate, goReady, goComplete, button)
    LAYOUT_HANDLERS(On(button, OnClick))
};
LAYOUT_COMPILED_ONCE(UIAttendItem)
