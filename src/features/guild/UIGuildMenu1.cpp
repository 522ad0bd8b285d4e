/*
 * Changes the grade of one guild member or removes the member. OnOpen() stores the record and
 * callback, and enables the grade buttons according to the grades of the player and the member.
 * The three grade buttons lead to ReqDelegateMunpa(), whose success ends in Done() and so runs the
 * callback; only handing over the master's grade asks first.
 */
#include "features/guild/UIGuildMenu1.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/guild/UIGuildMemberItem.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"

namespace
{
PART("UI/Parts/UIGuildMenu1.json", UIGuildMenu1)
}

void UIGuildMenu1::OnOpen(const MunpaMember& info, Action update)
{
    using enum eMUNPAGRADE;
    _info = info;
    UIGuildMenu::OnOpen(std::move(update));
    uilabel->setText(StringMng::Format(TableHelper::GetString(717), info.level) + " " + info.nickname.ToString());
    const bool isMaster = GameData::Inst()->bIsGuildGrade(eMUNPAGRADE_MASTER);
    btnMandate->setEnabled(isMaster);
    // For a master, a normal member enables promotion and disables demotion, and a senior one does
    // the reverse. For other players all three grade buttons are off, while btnBanish is not
    // changed here.
    btnSubMandate->setEnabled(isMaster && info.munpagrade != eMUNPAGRADE_SENIOR);
    btnDeGrade->setEnabled(isMaster && info.munpagrade != eMUNPAGRADE_NORMAL);
}

void UIGuildMenu1::OnMandate()
{
    MessageBox::Ask(StringMng::Format(Localization::text("UIGuildMenu1.AskMandate"), _info.nickname),
                    {this, [this] { ReqDelegateMunpa(eMUNPAGRADE::eMUNPAGRADE_MASTER); }});
}

void UIGuildMenu1::OnBanish()
{
    MessageBox::Ask(StringMng::Format(Localization::text("UIGuildMenu1.AskBanish"), _info.nickname),
                    {this, [this] {
                         // Kickout() receives the callback and runs it after the reply. Done()
                         // would run it right away, before the removal has taken place, so the
                         // dialog is closed with OnClose().
                         UIGuildMemberItem::Kickout(_info, _callbackUpdate);
                         OnClose();
                     }});
}

void UIGuildMenu1::ReqDelegateMunpa(eMUNPAGRADE grade)
{
    const auto done = [this](const auto&) { Done(); };
    const auto refused = [this](int32_t) { OnClose(); }; // the member's grade is outdated
    packets().Send_ReqDelegateMunpa(covered(this, done, refused), user().MunpaData.dwMunpaID, _info.playerid, grade);
}
