/*
 * Supplies the donation dialog with the gold balance, the remaining limit and the request, whose
 * reply overwrites the stored totals.
 */
#include "features/guild/UIGuildMenu8.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"

namespace
{
PART("UI/Parts/UIGuildDonation.json", UIGuildMenu8)
}

int32_t UIGuildMenu8::Owned() const { return user().nPoint[+ePOINT::GOLD]; }
// With 2500 already counted, 6500 may still be given.
int32_t UIGuildMenu8::Allowed() const { return 9000 - user().nLimitDonate[+eDONATE_TYPE::eDONATE_TYPE_GOLD]; }

void UIGuildMenu8::OnOk()
{
    const auto given = [self = Ref(this)](const auto& reply) {
        user().nPoint[+ePOINT::GOLD] = reply->nGold;
        user().MunpaMemberData.nDonateGold = reply->nDonateGold;
        // The dialog may be gone when the reply arrives; the totals above don't depend on it.
        if (self) self->Given();
    };
    packets().Send_ReqDonateMunpaGold(covered(given), user().MunpaData.dwMunpaID, nAmount);
}
