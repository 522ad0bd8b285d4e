/*
 * Offers the next guild level with its price and sends the request for it. SetData() derives the
 * offered level and whether points and gold suffice, and OnLevelUp() relies on these stored
 * results, so OnOpen() calls SetData() each time. Success and refusal both end in Done(), so the
 * callback runs in either case.
 */
#include "features/guild/UIGuildMenu4.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIGuildMenu4.json", UIGuildMenu4)
} // namespace

void UIGuildMenu4::OnOpen(Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    SetData();
}

void UIGuildMenu4::SetData()
{
    const int32_t level = user().MunpaData.nLevel; // the page may be outdated
    next_ = level + 1;
    // A level exists only if the table has a row for it. At level 9 without a row 10, the price
    // labels give way to labelHighest and the button is disabled.
    const bool canRise = TableManager::instance()->mTableGuild.Find(next_);
    for (const auto& label : {labelCurrent, labelAfter, labelPoint, labelGold}) UICommon::Show(label, canRise);
    UICommon::Show(labelHighest, !canRise);
    UICommon::SetEnable(btnLevelUp, canRise);
    labelHighest->setText(StringMng::Format(Localization::text("UIGuildInfo.Highest"), level));
    labelCurrent->setText(StringMng::Format(TableHelper::GetString(741), level));
    labelAfter->setText(StringMng::Format(TableHelper::GetString(741), next_));
    // The price is in the row of the current level, not of the next: rising from 4 to 5 costs what
    // row 4 says.
    const auto* const row = TableManager::instance()->mTableGuild.Find(level);
    // An exact amount is enough. Without a row both flags are false, so OnLevelUp() sends nothing.
    bReqPont = row && user().MunpaData.nPoint >= row->dwPoint;
    bReqGold = row && user().MunpaData.nGold >= row->dwGold;
    labelPoint->setText(row ? UICommon::GetPrice(row->dwPoint, bReqPont) : "");
    labelGold->setText(row ? UICommon::GetPrice(row->dwGold, bReqGold) : "");
}

void UIGuildMenu4::OnLevelUp()
{
    // Points are checked first, so a guild that lacks both gets only the message about points.
    if (!bReqPont) return MessageBox::Set(TableHelper::GetString(88));
    if (!bReqGold) return MessageBox::Set(TableHelper::GetString(89));
    // The requested level is captured by value, because reopening the dialog before the reply may
    // change next_.
    const auto reached = [self = Ref(this), next = next_](const auto&) {
        user().MunpaData.nLevel = next;
        if (self) self->Done();
        InterMessage::Set(StringMng::Format(TableHelper::GetString(87), next));
    };
    const auto refused = [self = Ref(this)](int32_t) {
        if (self) self->Done(); // perhaps raised by another leader
    };
    packets().Send_ReqLevelMunpa(covered(reached, refused), user().MunpaData.dwMunpaID, next_);
}
