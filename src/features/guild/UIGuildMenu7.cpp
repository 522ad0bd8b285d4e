/*
 * Fills in the merit variant of the donation dialog: what the player owns, what may still be
 * given, the reward text and the request.
 */
#include "features/guild/UIGuildMenu7.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"

namespace
{
PART("UI/Parts/UIGuildDonation.json", UIGuildMenu7)
}

int32_t UIGuildMenu7::Owned() const { return user().nPoint[+ePOINT::MUNPAPOINT]; }
// With 300 already counted in nLimitDonate, 700 may still be given.
int32_t UIGuildMenu7::Allowed() const { return 1000 - user().nLimitDonate[+eDONATE_TYPE::eDONATE_TYPE_POINT]; }

void UIGuildMenu7::UpdateAmount()
{
    UIGuildDonation::UpdateAmount();
    // Integer division drops the remainder, so 259 points show 25 coins.
    labelAcquire->setText(StringMng::Format(TableHelper::GetString(716), nAmount / 10));
}

void UIGuildMenu7::OnOk()
{
    // The reply's totals are stored even when the dialog is gone; only Given needs it.
    const auto given = [self = Ref(this)](const auto& reply) {
        user().nPoint[+ePOINT::MUNPAPOINT] = reply->nMunpaPoint;
        user().nPoint[+ePOINT::MUNPAGOLD] = reply->nMunpaGold;
        user().MunpaMemberData.nDonatePoint = reply->nDonatePoint;
        if (self) self->Given();
    };
    packets().Send_ReqDonateMunpaPoint(covered(given), user().MunpaData.dwMunpaID, nAmount);
}
