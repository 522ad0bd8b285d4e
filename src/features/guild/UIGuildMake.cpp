/*
 * Lets the player found a guild with a name, a mark, a notice and a join option. The input fields
 * and the preview sprite hold the choices themselves: RegistMunpa reads them from there after the
 * confirmation. The reply then sets the player's gold and makes the player master of the new
 * guild.
 */
#include "features/guild/UIGuildMake.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/text/Markup.h"
#include "engine/Utf8.h"
#include "features/guild/InterGuild.h"
#include "net/protocol/packets/Guild.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/Row.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIGuildMake.json", UIGuildMake)

constexpr int32_t founding = 10004; // shop id
} // namespace

void UIGuildMake::created()
{
    inputName->characterLimit = 8;
    UIGuildIcon::SetMarks(objMark, {this, &UIGuildMake::OnSelectMark});
    // Selects the first mark, so that there is one to send even without a tap. SetMarks has to run
    // before, since it gives the icons their sprite names.
    OnSelectMark(objMark[0]->sprite->spriteName());
    SetData();
}

void UIGuildMake::Opening()
{
    inputName->setPlaceholder(Localization::text("UIGuildMake.NameHint"));
    inputContents->setPlaceholder(Localization::text("UIGuildMake.NoticeHint"));
}

void UIGuildMake::SetData()
{
    const auto* const row = TableManager::instance()->mTableShop.Find(founding);
    // Without a shop row the price is shown as 0.
    labelGold->setText(UICommon::GetDigitNumber(row ? row->fPriceValue : 0));
    OnChangeInputContents();
}

void UIGuildMake::OnChangeInputContents()
{
    // Counts characters and not bytes: "é" counts as 1, though it takes two bytes in UTF-8.
    labelCount->setText(StringMng::Format("{0}/80", toCharacters(inputContents->text()).size()));
}

void UIGuildMake::OnSelectMark(const std::string& mark) { InterGuild::SetSprite(sprite, mark); }

void UIGuildMake::onGuildCreate()
{
    if (trimmed(inputName->text()).empty()) return MessageBox::Set(TableHelper::GetString(839));
    const std::string name = stripMarkup(trimmed(inputName->text()));
    if (GameData::IsBannedName(name)) return MessageBox::Set(TableHelper::GetString(2));
    Analytics::LogEvent("guild_request_create");
    const auto answered = [this, name] {
        // Puts the cleaned name back, because RegistMunpa reads the field; the name sent is thus
        // the one that was checked and confirmed.
        inputName->setText(name);
        RegistMunpa();
    };
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(711), name), {this, answered});
}

void UIGuildMake::RegistMunpa()
{
    const auto founded = [](const Held<_PACKET_SERVER_CLIENT_REGIST_MUNPA>& reply) {
        // Takes the balance from the server instead of subtracting the displayed price.
        user().nPoint[+ePOINT::GOLD] = reply->nGold;
        InterGuild::SetMyMunpa(
            {.dwMunpaID = reply->dwMunpaID, .szMunpaName = reply->szMunpaName, .szMark = reply->szMark.view()},
            eMUNPAGRADE::eMUNPAGRADE_MASTER);
    };
    packets().Send_RegistMunpa(covered(founded), trimmed(inputName->text()), sprite->spriteName(),
                               inputContents->text(), uiToggle->value() ? 1 : 0);
}
