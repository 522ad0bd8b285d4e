/*
 * Shows the current guild notice and sends a replacement, closing through Done() on success.
 * OnOpen() reads the loaded guild, so one must be present.
 */
#include "features/guild/UIGuildMenu11.h"

#include "engine/LayoutBuilder.h"
#include "features/guild/UIGuild.h"
#include "net/protocol/packets/Guild.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"

namespace
{
PART("UI/Parts/UIGuildMenu11.json", UIGuildMenu11)
}

void UIGuildMenu11::OnOpen(Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    labelName->setText(UIGuild::_sLoadMunpa->notice);
    inputName->setText("");
}

void UIGuildMenu11::OnOk()
{
    // An empty input sends nothing and leaves the dialog open.
    if (!inputName->text().empty())
        packets().Send_ReqModifyMunpaNotice(covered(this, [this](const auto&) { Done(); }), inputName->text());
}
