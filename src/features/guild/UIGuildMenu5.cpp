/*
 * Lets the player choose the guild's join type, where 1 means open, and sends it as 1 or 0.
 * OnOpen() sets the toggles from the loaded guild, so one must be present. The reply's type is
 * written back there, and the dialog closes without running its callback.
 */
#include "features/guild/UIGuildMenu5.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/UIGuild.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"

namespace
{
PART("UI/Parts/UIGuildMenu5.json", UIGuildMenu5)
}

void UIGuildMenu5::OnOpen(Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    const bool isOpen = UIGuild::_sLoadMunpa->jointype == 1;
    // Both toggles are set without a notice, and to opposite values.
    toggleAuto->setWithoutNotice(isOpen);
    togglemanual->setWithoutNotice(!isOpen);
}

void UIGuildMenu5::OnOk()
{
    const auto changed = [self = Ref(this)](const auto& reply) {
        // The guild may have been unloaded while the request was under way, and the dialog may be
        // gone as well, so each is checked separately.
        if (UIGuild::_sLoadMunpa) UIGuild::_sLoadMunpa->jointype = reply->nJoinType;
        if (self) self->OnClose();
        const std::string type = TableHelper::GetString(reply->nJoinType != 0 ? 718 : 719);
        InterMessage::Set(StringMng::Format(TableHelper::GetString(91), type));
    };
    packets().Send_ReqModifyMunpaJoin(covered(changed), user().MunpaData.dwMunpaID, toggleAuto->value() ? 1 : 0);
}
