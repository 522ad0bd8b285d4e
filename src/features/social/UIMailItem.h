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
    /// Moves the icon of the contents to the counter of its currency, if there is one.
    void ReceiveAni();
    /// Returns the time until the mail expires, by the server clock.
    std::string GetTimeString() const;

    Opt<Sprite> spriteBadge; // unread
    Ref<IconSlot> slotReward;
    Opt<Label> labelTitle, labelInfo, labelTime;
    Ref<Button> btnRecive;

    LAYOUT_FIELDS(spriteBadge, slotReward, labelTitle, labelInfo, labelTime, btnRecive)
    LAYOUT_HANDLERS(On(btnRecive, OnRecive))
};
