/*
 * Shows one guild member or applicant as a table row, and turns taps on its buttons into requests
 * or dialogs. SetMemberData() stores the record and the callback that the button handlers use
 * later, so it has to run before the row is used. Managing a member goes through the dialog of the
 * enclosing UIGuildMember page. Approving or rejecting an applicant ends in Decided(), which
 * disables both buttons of the row and lets the page count again.
 */
#include "features/guild/UIGuildMemberItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/growth/InterCharacterInfoOther.h"
#include "features/guild/InterGuild.h"
#include "features/guild/UIGuild.h"
#include "features/guild/UIGuildMember.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIGuildMemberItem.json", UIGuildMemberItem)

std::string nameOf(eMUNPAGRADE grade)
{
    switch (grade) {
    case eMUNPAGRADE::eMUNPAGRADE_MASTER: return TableHelper::GetString(747);
    case eMUNPAGRADE::eMUNPAGRADE_SENIOR: return TableHelper::GetString(748);
    case eMUNPAGRADE::eMUNPAGRADE_NORMAL: return TableHelper::GetString(749);
    // Other grades, such as that of an applicant, leave the label empty.
    default: return "";
    }
}
} // namespace

void UIGuildMemberItem::SetMemberData(const MunpaMember& info, Action update, bool isAwaiter)
{
    using enum eMUNPAGRADE;
    _info = info;
    _callbackUpdate = std::move(update);
    AtlasLink::UISprite(sprite, GameData::GetClassIcon(info.gender, info.wclass));
    labelName->setText(info.nickname);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), info.level));
    labelGrade->setText(nameOf(info.munpagrade));
    labelPoint->setText(UICommon::GetDigitNumber(info.donatepoint));
    labelGold->setText(UICommon::GetDigitNumber(info.donategold));
    labelLastTime->setText(TextOfLastTime(info));

    const auto game = GameData::Inst();
    // The row offers no actions if no guild is loaded or bIsGuildWatch() is true for the loaded
    // one.
    const bool isOwn = UIGuild::_sLoadMunpa && !game->bIsGuildWatch(UIGuild::_sLoadMunpa->munpaid);
    for (const auto& button : {btnApprove, btnReject}) {
        UICommon::Show(button, isAwaiter && isOwn);
        // Players who do not manage the guild still see both buttons, but text 848 is passed as
        // the reason instead of an empty one.
        EnableUnless(button, game->bIsGuildManager() ? "" : TableHelper::GetString(848));
    }
    UICommon::Show(btnMng, !isAwaiter && isOwn && game->bIsGuildManager());
    // A normal member can be managed wherever btnMng is shown. A senior one requires
    // IsInMastersPlace() and must not be the player; a master or a villager leaves the button
    // disabled.
    const bool isOtherElder = info.munpagrade == eMUNPAGRADE_SENIOR && info.playerid != user().dwPlayerID;
    btnMng->setEnabled(!info.isVillager() &&
                       (info.munpagrade == eMUNPAGRADE_NORMAL || (isOtherElder && InterGuild::IsInMastersPlace())));
    // The buttons are children of this table, so it needs a new layout after some were shown or
    // hidden.
    uiTable->repositionLater();
}

std::string UIGuildMemberItem::TextOfLastTime(const MunpaMember& member)
{
    // The online state takes precedence, so a villager marked as online gets the online text. The
    // elapsed time is calculated from the server's time, not from the clock of the device.
    if (member.online == 1) return TableHelper::GetString(72);
    if (member.isVillager()) return Localization::text("UIGuildMember.Villager");
    return UICommon::GetStringConnectTime(GameData::Inst()->GetServerDateTimeNow() - member.lasttime);
}

void UIGuildMemberItem::Kickout(const MunpaMember& info, Action update)
{
    // One request serves both cases, and the grade in the record decides which reason is sent, not
    // the tab from which the call came.
    const bool waits = info.munpagrade == eMUNPAGRADE::eMUNPAGRADE_AWAITER;
    packets().Send_ReqKickoutMunpa(covered([update](const auto&) { update(); }), user().MunpaData.dwMunpaID,
                                   static_cast<int32_t>(info.playerid),
                                   +(waits ? MunpaDrop::NotLetIn : MunpaDrop::Removed), info.nickname.view());
}

void UIGuildMemberItem::OnMng()
{
    // All rows of the page share this dialog, so each opening hands over the record and callback
    // of the tapped row.
    object()->getAbove<UIGuildMember>()->_popupMemeberMgr->OnOpen(_info, _callbackUpdate);
}

void UIGuildMemberItem::OnApprove()
{
    packets().Send_ReqAllowMunpa(covered(this, [this](const auto&) { Decided(); }), user().MunpaData.dwMunpaID,
                                 _info.playerid, _info.nickname.view());
}

void UIGuildMemberItem::OnReject()
{
    MessageBox::Ask(StringMng::Format(Localization::text("UIGuildMember.AskReject"), _info.nickname),
                    [info = _info, decided = Action(this, &UIGuildMemberItem::Decided)] { Kickout(info, decided); });
}

void UIGuildMemberItem::Decided()
{
    // The buttons must be disabled before the page's Decided() runs, because it counts the rows
    // whose approve button is still enabled.
    for (const auto& button : {btnApprove, btnReject}) button->setEnabled(false);
    object()->getAbove<UIGuildMember>()->Decided();
}

void UIGuildMemberItem::OnInfo()
{
    window<InterCharacterInfoOther>(NGType::CharacterInfoOther)->OnOpen(static_cast<int32_t>(_info.playerid));
}
