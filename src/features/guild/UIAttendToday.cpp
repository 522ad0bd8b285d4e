/*
 * Requests the attendees of the loaded guild whenever the tab opens, and builds one list item per
 * member from the reply.
 */
#include "features/guild/UIAttendToday.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/UIGuild.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIAttendToday.json", UIAttendToday)
PART("UI/Parts/UIAttendMemberItem.json", UIAttendMemberItem)
} // namespace

void UIAttendMemberItem::SetData(const MunpaMember& member)
{
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), member.level));
    labelName->setText(member.nickname);
    // Shows the time since the member attended, measured by the server's clock so that a wrong
    // device clock does not matter.
    labelTime->setText(UICommon::GetStringConnectTime(GameData::Inst()->GetServerDateTimeNow() - member.attendtime));
}

void UIAttendToday::OnOpen()
{
    UIInternalBase::OnOpen();
    CheckNoAttendMember();
}

void UIAttendToday::CheckNoAttendMember()
{
    const auto answered = [this](const Json* reply) {
        if (!reply) return;
        // Cleared after the reply has arrived, so a failed request leaves the previous list in
        // place.
        UICommon::DestroyActiveChild(uiTable->object());
        for (const MunpaMember& member : MunpaRows<MunpaMember>((*reply)["munpamembers"]))
            memberItem.copy(uiTable->object())->SetData(member);
        uiTable->repositionLater();
    };
    if (UIGuild::_sLoadMunpa) RequestMunpa("attendmunpamembers", UIGuild::_sLoadMunpa->munpaid, {this, answered});
}
