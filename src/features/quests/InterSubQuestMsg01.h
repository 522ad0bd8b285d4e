#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"

/// Asks whether to pay for more scrolls today.
class InterSubQuestMsg01 : public NGUIBehaviour
{
public:
    /// The action runs when the player has paid.
    void Open(Action actionReset);

    Ref<Label> labelRuby;       // the price
    Ref<Label> labelResetCount; // how often that is still possible
    Ref<Button> btnReset, btnCancel;

    void OnReset();
    void OnCancel() { OnClose(false); }

    LAYOUT_FIELDS(labelRuby, labelResetCount, btnReset, btnCancel)
    LAYOUT_HANDLERS(On(btnReset, OnReset), On(btnCancel, OnCancel))

private:
    void TakeOver(const struct _PACKET_RESPONSE_QUEST_ITEM_RESET& reply);

    Action _callbackUpdate;
};
