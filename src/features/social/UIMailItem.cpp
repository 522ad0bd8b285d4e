/*
 * Fills one row of the mail list and hands the taking of its contents to the static
 * UIMail::OnRecive, which works by mail id. SetData must run first, because the other methods read
 * the copy of the mail that it stores.
 */
#include "features/social/UIMailItem.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/social/InterMail.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
// Tells a localization key from plain text: "tb_hello" is looked up, "hello" is shown as it is.
bool isTerm(std::string_view text) { return text.starts_with("tb_"); }
} // namespace

void UIMailItem::SetData(const MailData& newData)
{
    mailData = newData;
    const UserText& sender = mailData.nickname;
    labelTitle->setText(isTerm(sender.view()) ? Localization::text(sender.str()) : sender.ToString());
    // A nonzero titleid takes precedence over the title text, which then is not used at all.
    labelInfo->setText(mailData.titleid != 0    ? TableHelper::GetString(mailData.titleid)
                       : isTerm(mailData.title) ? Localization::text(mailData.title)
                                                : mailData.title);
    labelTime->setText(GetTimeString());
    slotReward->SetItemIcon(mailData.itemid, mailData.count);
    UICommon::Show(spriteBadge, false);
}

std::string UIMailItem::GetTimeString() const
{
    const std::string left =
        UICommon::GetStringTimeSpan(mailData.expiretime - GameData::Inst()->GetServerDateTimeNow());
    // An empty time span is replaced with string 250, so the label always gets the result of one
    // of the two lookups.
    return left.empty() ? TableHelper::GetString(250) : left;
}

void UIMailItem::OnRecive()
{
    Analytics::LogEvent("mail_receive_event");
    UIMail::OnRecive(mailData.mailid);
}

void UIMailItem::ReceiveAni()
{
    // The icons fly to the title bar of the mail window, so nothing is played if that window is
    // not found.
    if (const auto window = NGUIManager::instance()->GetUI<InterMail>(NGType::Mail, false))
        window->uiTitlebar->AddAcquire(mailData.itemid, mailData.count, slotReward->object()->worldPosition());
}
