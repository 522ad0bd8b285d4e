#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"

/// Dialog that asks whether to pay rubies to use more quest scrolls today.
class InterSubQuestMsg01 : public NGUIBehaviour
{
public:
    /// Opens the dialog. `actionReset` runs after the payment.
    void Open(Action actionReset);

    Ref<Label> labelRuby;       // price
    Ref<Label> labelResetCount; // remaining resets
    Ref<Button> btnReset, btnCancel;

    void OnReset();
    void OnCancel() { OnClose(false); }

    LAYOUT_FIELDS(labelRuby, labelResetCount, btnReset, btnCancel)
    LAYOUT_HANDLERS(On(btnReset, OnReset), On(btnCancel, OnCancel))

private:
    void TakeOver(const struct _PACKET_RESPONSE_QUEST_ITEM_RESET& reply);

    Action _callbackUpdate;
};
