/*
 * Shows the price of renaming the guild and sends the new name. The price is read once in
 * created(), while the current name and the empty input are set on each opening. OnOk() cleans and
 * checks the name before the request, and the name in the reply is the one stored and announced.
 */
#include "features/guild/UIGuildMenu6.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/text/Markup.h"
#include "engine/Utf8.h"
#include "features/guild/InterGuild.h"
#include "features/shop/InterShop.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIGuildMenu6.json", UIGuildMenu6)

constexpr int32_t renaming = 10008; // shop id
} // namespace

void UIGuildMenu6::created()
{
    inputName->characterLimit = 8;
    const auto* const row = TableManager::instance()->mTableShop.Find(renaming);
    // Without a shop row, the icon and the price stay as the layout defines them.
    if (!row) return;
    spriteCost->setSpriteName(
        InterShop::GetSpriteNameOfPriceType(static_cast<eSHOP_PRICE_TYPE>(row->dwPriceType), row->dwPriceItemID));
    labelCost->setText(UICommon::GetDigitNumber(row->fPriceValue));
}

void UIGuildMenu6::OnOpen(Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    labelName->setText(user().MunpaData.szMunpaName);
    inputName->setText("");
    inputName->setPlaceholder(Localization::text("UIGuildMake.NameHint"));
}

void UIGuildMenu6::OnOk()
{
    // An input of spaces alone becomes empty here and is ignored. The cleaned name is the one that
    // is checked against the banned names and sent, so both steps see the same text.
    const std::string name = stripMarkup(trimmed(inputName->text()));
    if (name.empty()) return;
    if (GameData::IsBannedName(name)) return MessageBox::Set(TableHelper::GetString(2));
    // The new name is stored before UpdateMyMunpa() and Done(), which may lead to code that reads
    // it. The reference is tested because the dialog may no longer exist by then.
    const auto changed = [self = Ref(this)](const auto& reply) {
        user().MunpaData.szMunpaName = reply->szMunpaName;
        InterGuild::UpdateMyMunpa();
        if (self) self->Done();
        InterMessage::Set(StringMng::Format(TableHelper::GetString(725), reply->szMunpaName));
    };
    packets().Send_ReqModifyMunpaName(covered(changed), user().MunpaData.dwMunpaID, name);
}
