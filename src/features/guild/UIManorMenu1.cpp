/*
 * Shows the price of the next manor level and requests the raise. OnOpen remembers the level the
 * price belongs to, and OnOk compares it with the current one before sending. The reply updates
 * the shared user data and an open manor window.
 */
#include "features/guild/UIManorMenu1.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterManor.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIManorMenu1.json", UIManorMenu1)
}

void UIManorMenu1::OnOpen(Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    auto& levels = TableManager::instance()->mTableAgitLevel;
    level_ = user().AgitData.nLevel;
    const auto* const level = levels.Find(level_);
    // Without a row for the current or next level, the label keeps its text.
    if (const auto* const next = level ? levels.Find(level->dwNextAgitLevel) : nullptr)
        labelLevel->setText(StringMng::Format(TableHelper::GetString(931), next->dwID, next->dwConsumeValue));
}

void UIManorMenu1::OnOk()
{
    // Example: opened at level 3, but the manor is now at 4. Nothing is sent, and the dialog opens
    // again for 4.
    if (user().AgitData.nLevel != level_)
        return OnOpen(_callbackUpdate); // raised by another leader: show the new price
    // Captures nothing, because the dialog is closed before the reply can be handled.
    const auto raised = [](const Held<_PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP>& reply) {
        user().AgitData.nLevel = reply->nAgitLevel;
        user().MunpaData.nGold = reply->nMunpaGold;
        if (const auto manor = shownWindow<InterManor>(NGType::Manor)) manor->UpdateData(false);
        InterMessage::Set(TableHelper::GetString(985));
    };
    packets().Send_ReqMunpaAgitLevelUp(covered(raised), static_cast<int32_t>(user().dwPlayerID),
                                       static_cast<int32_t>(user().MunpaData.dwMunpaID));
    OnClose();
}
