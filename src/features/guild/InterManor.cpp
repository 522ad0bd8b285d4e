/*
 * Runs the guild manor window and keeps the player's copy of the manor data up to date. Both
 * requests store the reply in the shared user data first and then let the visible windows redraw
 * from it. UpdateData serves this window when it opens, while the static Changed works without any
 * window being open.
 */
#include "features/guild/InterManor.h"

#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "features/guild/UIGuildInfo.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterManor.prefab", InterManor)
}

void InterManor::started() { UpdateLanguage(); }
void InterManor::UpdateLanguage() { uiTitlebar->SetTitle(TableHelper::GetString(815)); }

void InterManor::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateData(true);
}

void InterManor::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    uiManor->OnClose();
}

void InterManor::UpdateRubyGold() { uiTitlebar->UpdateData(true); }

void InterManor::UpdateData(bool open)
{
    uiTitlebar->UpdateData(false);
    // The reply can come after the window was closed or destroyed, so both are checked before the
    // tab is touched.
    const auto show = [self = Ref(this), open] {
        if (self && self->IsActive()) self->uiManor->UpdateData(open, -1);
    };
    const auto told = [show](const Held<_PACKET_RESPONSE_MUNPA_AGIT_INFO>& reply) {
        user().AgitData = reply->AgitData;
        show();
    };
    // The second callback handles a failure: the tab is then drawn from the manor data stored
    // earlier.
    packets().Send_ReqMunpaAgitInfo(covered(told, [show](int32_t) { show(); }), static_cast<int32_t>(user().dwPlayerID),
                                    static_cast<int32_t>(user().MunpaData.dwMunpaID));
}

void InterManor::Changed()
{
    const auto told = [](const Held<_PACKET_RESPONSE_MUNPA_AGIT_INFO>& reply) {
        if (reply->nReturnCode <= 0 || reply->AgitData.nMunpaID != user().MunpaData.dwMunpaID) return 0; // no manor
        user().AgitData = reply->AgitData;
        // The guild window is refreshed only if it is shown at this moment; the stored data is
        // updated either way.
        if (const auto guild = shownWindow<InterGuild>(NGType::Guild)) guild->uiGuild->info->AgitOpen();
        constexpr int32_t potions = 5; // an update would reset the selection there
        const auto manor = shownWindow<InterManor>(NGType::Manor);
        if (manor && manor->uiManor->tab != potions) manor->uiManor->UpdateData(false, -1);
        return reply->nReturnCode;
    };
    packets().Send_ReqMunpaAgitInfo(told, static_cast<int32_t>(user().dwPlayerID),
                                    static_cast<int32_t>(user().MunpaData.dwMunpaID));
}
