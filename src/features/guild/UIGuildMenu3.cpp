/*
 * Sends a request for a new guild mark as soon as an icon is selected, without a separate
 * confirmation. The mark in the reply is what gets stored.
 */
#include "features/guild/UIGuildMenu3.h"

#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"

namespace
{
PART("UI/Parts/UIGuildMenu3.json", UIGuildMenu3)
}

void UIGuildMenu3::created() { UIGuildIcon::SetMarks(objMark, {this, &UIGuildMenu3::OnSelectMark}); }

void UIGuildMenu3::OnSelectMark(const std::string& mark)
{
    const auto changed = [self = Ref(this)](const auto& reply) {
        // The player's data is updated even if the dialog no longer exists; only Done() needs it.
        // Storing the mark comes first, so that UpdateMyMunpa() and the callback find the new
        // value.
        user().MunpaData.szMark = reply->szMark;
        InterGuild::UpdateMyMunpa();
        if (self) self->Done();
        InterMessage::Set(TableHelper::GetString(92));
    };
    packets().Send_ReqModifyMunpaMark(covered(changed), user().MunpaData.dwMunpaID, mark);
}
