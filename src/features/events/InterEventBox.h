#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Dialog of an event NPC, with a free and a paid reward.
class InterEventBox : public NGUIBehaviour
{
public:
    /// Reward: a buff or an item.
    class UIEventNPCReward : public Component
    {
    public:
        Ref<Sprite> spriteIcon;
        Ref<Label> labelComment;
        Opt<Label> labelCount;

        void SetReward(int32_t type, int32_t id);

        LAYOUT_FIELDS(spriteIcon, labelComment, labelCount)
    };

    Ref<Label> labelTitle, labelMessage;
    std::array<Ref<UIEventNPCReward>, 2> uiReward; // free, paid
    Ref<Button> buttonConfirm, buttonConfirmCash;
    Ref<Sprite> spriteCash;
    Ref<Label> labelCash;
    Opt<Button> buttonClose;

    /// Opens the dialog with offer `tableID` for the NPC `sequenceID`. Does not open it if the offer is unknown or not
    /// available yet.
    void SetEventNPC(int32_t tableID, int32_t sequenceID);
    void OnClose(bool bBack) override;

    void OnClickConfirm() { RequestReward(sequenceid, false); }
    void OnClickConfirmCash();

    LAYOUT_FIELDS(labelTitle, labelMessage, uiReward, buttonConfirm, buttonConfirmCash, spriteCash, labelCash,
                  buttonClose)
    LAYOUT_HANDLERS(On(buttonConfirm, OnClickConfirm), On(buttonConfirmCash, OnClickConfirmCash),
                    On(buttonClose, OnButtonClose))

protected:
    void updated() override;

private:
    void RequestReward(int32_t sequenceID, bool cash);

    int32_t tableid = 0, sequenceid = 0;
};
