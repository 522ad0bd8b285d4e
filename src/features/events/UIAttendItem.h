#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/protocol/Enums.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _TABLE_ATTEND;

/// A gift for a day, or for so many minutes of play.
class UIAttendItem : public UIInternalBase
{
public:
    int32_t attendID = 0;
    int32_t attendType = 0;
    int32_t index = -1; // in the week or month
    eATTENDSTATE eventState{};

    void SetData(const _TABLE_ATTEND& tblAttend, int32_t index);
    void SetState(eATTENDSTATE state);
    /// The player has just taken it.
    void SetStateComplete();
    void OnClick();

    Ref<IconSlot> iconSlot;
    Ref<Label> labelDate;
    Ref<GameObject> goReady;    // while it can be taken
    Ref<GameObject> goComplete; // the stamp, once it is taken
    Ref<Button> button;

    LAYOUT_FIELDS(iconSlot, labelDate, goReady, goComplete, button)
    LAYOUT_HANDLERS(On(button, OnClick))
};
LAYOUT_COMPILED_ONCE(UIAttendItem)
