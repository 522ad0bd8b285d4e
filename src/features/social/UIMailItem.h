#pragma once

#include "engine/ui/Button.h"
#include "features/social/MailData.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

/// A row of the list of mail.
class UIMailItem : public UIInternalBase
{
public:
    MailData mailData;

    void SetData(const MailData& mailData);
    /// The button that takes what is in it.
    void OnRecive();
    /// What has been taken flies to its counter, if it has one.
    void ReceiveAni();
    /// How long it can still be taken, by the server's clock.
    std::string GetTimeString() const;

    Opt<Sprite> spriteBadge; // the player has not seen it yet
    Ref<IconSlot> slotReward;
    Opt<Label> labelTitle, labelInfo, labelTime;
    Ref<Button> btnRecive;

    LAYOUT_FIELDS(spriteBadge, slotReward, labelTitle, labelInfo, labelTime, btnRecive)
    LAYOUT_HANDLERS(On(btnRecive, OnRecive))
};
