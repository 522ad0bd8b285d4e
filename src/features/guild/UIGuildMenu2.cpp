/*
 * Replaces the guild menu with one of five dialogs, or ends the player's membership. The callback
 * from OnOpen() is handed to the chosen dialog, so its success reaches whoever opened the menu.
 * The last button depends on the grade: a master dissolves the guild after a question, while
 * others go to InterGuild::Leave().
 */
#include "features/guild/UIGuildMenu2.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIGuildMenu2.json", UIGuildMenu2)

bool isMaster() { return GameData::Inst()->bIsGuildGrade(eMUNPAGRADE::eMUNPAGRADE_MASTER); }
} // namespace

/// Moves the dialogs out of the menu, which is hidden while they are open.
void UIGuildMenu2::created()
{
    for (const Ref<UIGuildMenu>& dialog :
         {Ref<UIGuildMenu>(_popupMark), Ref<UIGuildMenu>(_popupLevelUp), Ref<UIGuildMenu>(_popupJoinChange),
          Ref<UIGuildMenu>(_popupNameChange), Ref<UIGuildMenu>(_popupNoticeModify)})
        dialog->object()->setParent(object()->parent(), false);
}

void UIGuildMenu2::OnOpen(Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    // Uses the same test as OnBreakUp(), so the caption matches what the button will do.
    btnBreakUp->label->setText(TableHelper::GetString(isMaster() ? 558 : 714));
}

void UIGuildMenu2::OpenInstead(UIGuildMenu& dialog)
{
    OnClose();
    // The dialog gets the menu's own callback, and runs it from its Done().
    dialog.OnOpen(_callbackUpdate);
}

void UIGuildMenu2::OnBreakUp()
{
    if (!isMaster()) return InterGuild::Leave();
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(724), user().MunpaData.szMunpaName),
                    {this, &UIGuildMenu2::ReqUnregistMunpa});
}

void UIGuildMenu2::ReqUnregistMunpa()
{
    // Captures nothing, so the player's data is cleared and the message shown even if this menu is
    // gone when the reply arrives.
    const auto dissolved = [](const auto&) {
        user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE::eMUNPAGRADE_KICKOUT; // suppresses the notice
        InterGuild::unregistMunpaMember();
        InterMessage::Set(TableHelper::GetString(90));
        // The guild window may have been closed before the reply, so it is closed only if it is
        // still shown.
        if (const auto shown = shownWindow<InterGuild>(NGType::Guild)) shown->OnClose(false);
    };
    packets().Send_ReqUnregistMunpa(covered(dissolved), user().MunpaData.dwMunpaID);
}
