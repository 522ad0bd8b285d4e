#pragma once

#include "engine/ui/Button.h"
#include "features/social/MailData.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

class UIMailItem : public UIInternalBase
{
public:
    MailData mailData;

    void SetData(const MailData& mailData);
    /// Takes the contents of the mail.
    void OnRecive();
    /// Plays an animation of icons that fly from the mail to the counter of the received currency, if the title bar has one.
    void ReceiveAni();
    /// Returns the remaining time of the mail as a text, or a text that says that the mail has expired.
    std::string GetTimeString() const;

    Opt<Sprite> spriteBadge; // unread
    Ref<IconSlot> slotReward;
    Opt<Label> labelTitle, labelInfo, labelTime;
    Ref<Button> btnRecive;

    LAYOUT_FIELDS(spriteBadge, slotReward, labelTitle, labelInfo, labelTime, btnRecive)
    LAYOUT_HANDLERS(On(btnRecive, OnRecive))
};
