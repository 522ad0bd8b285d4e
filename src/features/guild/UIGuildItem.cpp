/*
 * Fills a search result with a guild's data and handles its two buttons. One closes the search and
 * opens the guild's page; the other asks for confirmation, sends the request to join and stores
 * the new membership when the reply arrives.
 */
#include "features/guild/UIGuildItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "features/guild/UIGuildSearch.h"
#include "net/protocol/packets/Guild.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"

namespace
{
PART("UI/Parts/UIGuildItem.json", UIGuildItem)
}

void UIGuildItem::SetData(Munpa info)
{
    _munfa = std::move(info);
    InterGuild::SetSprite(sprite, _munfa.mark);
    labelGrade->setText(StringMng::Format(TableHelper::GetString(720), _munfa.level));
    labelName->setText(_munfa.munpaname);
    labelJoinType->setText(TableHelper::GetString(_munfa.jointype == 1 ? 718 : 719));
    labelCount->setText(StringMng::Format("({0}/{1})", _munfa.membercount, mostMunpaMembers));
}

void UIGuildItem::OnInfo()
{
    const auto window = baseNGUI.as<InterGuild>();
    window->uiGuildSearch->OnClose();
    window->uiGuild->OpenGuildInfo(_munfa.munpaid, false);
}

void UIGuildItem::OnJoin()
{
    Analytics::LogEvent("guild_join");
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(351), _munfa.munpaname),
                    {this, &UIGuildItem::ReqJoinMunpa});
}

void UIGuildItem::ReqJoinMunpa()
{
    // Copies the guild, because SetData may give this item another one before the reply arrives.
    const auto joined = [asked = _munfa](const auto& reply) {
        using enum eMUNPAGRADE;
        // Taken from the reply and not from the list, whose join type may be outdated by now. 1
        // means that the player is only an applicant.
        const bool hasToWait = reply->nJoinType == 1;
        InterGuild::SetMyMunpa({.dwMunpaID = asked.munpaid, .szMunpaName = asked.munpaname, .szMark = asked.mark},
                               hasToWait ? eMUNPAGRADE_AWAITER : eMUNPAGRADE_NORMAL);
        // An applicant gets no manor data yet.
        if (!hasToWait) user().AgitData = reply->AgitData;
    };
    packets().Send_ReqJoinMunpa(covered(joined), _munfa.munpaid);
}
