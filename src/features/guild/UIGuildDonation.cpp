/*
 * Keeps the amount, slider and button of a donation dialog consistent. Changes of the amount go
 * through SetAmount, which limits it and then calls UpdateAmount; a new daily limit passes through
 * SetLimit first.
 */
#include "features/guild/UIGuildDonation.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

/// Opens the dialog with the last known remaining daily limit, and requests the current one, since a new day may have begun.
void UIGuildDonation::OnOpen(Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    nAmount = 1;
    SetLimit();
    const auto answered = [self = Ref(this)](const Held<_PACKET_RESPONSE_DONATE_LIMIE_INFO>& reply) {
        user().nLimitDonate = reply->nLimitDonate;
        if (self) self->SetLimit();
        return 1;
    };
    packets().Send_ReqDonateInfo(answered);
}

void UIGuildDonation::SetLimit()
{
    nDonate = Allowed();
    // The smaller of balance and daily limit, never negative: 500 owned with 300 allowed gives
    // 300.
    maxCount = std::max(std::min(Owned(), nDonate), 0);
    SetAmount(nAmount);
}

void UIGuildDonation::SetAmount(int32_t amount)
{
    // std::clamp needs its upper bound to be at least 1 here, so an empty range is handled apart.
    nAmount = maxCount < 1 ? 0 : std::clamp(amount, 1, maxCount);
    UpdateAmount();
}

void UIGuildDonation::UpdateAmount()
{
    // Avoids a division by zero, and sets the slider without notice so that OnChange() does not
    // run again.
    slider->setWithoutNotice(maxCount < 1 ? 0 : static_cast<float>(nAmount) / static_cast<float>(maxCount));
    uilabel->setText(UICommon::GetDigitNumber(nAmount));
    labelDonate->setText(TableHelper::GetString(nDonate < 1 ? 21023 : DonateText()));
    UICommon::SetEnable(btnOk, maxCount > 0);
}

void UIGuildDonation::OnChange()
{
    SetAmount(static_cast<int32_t>(std::nearbyint(slider->value() * static_cast<float>(maxCount))));
}

void UIGuildDonation::Given()
{
    Done();
    InterMessage::Set(TableHelper::GetString(85));
    packets().UpdateDonateInfo();
}
