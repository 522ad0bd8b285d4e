/*
 * Asks for confirmation of a purchase and acts on it by type. OnOpen stores the type and shows its
 * texts and price; OnOk later reads the type to choose between finishing through Done and sending
 * the manor request itself. The manor path takes its price from the shop table and updates the
 * guild's gold, level and auras from the reply.
 */
#include "features/guild/UIGuildMenu9.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "features/guild/ManorAuras.h"
#include "features/guild/UIGuildInfo.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/UIGuildMenu9.json", UIGuildMenu9)

constexpr int32_t building = 10007; // shop id
} // namespace

void UIGuildMenu9::OnOpen(Action update, int32_t nType, int32_t nPrice)
{
    UIGuildMenu::OnOpen(std::move(update));
    _nType = nType;
    const bool isManor = nType == 0;
    spriteIcon->setSpriteName(isManor ? "Guild_gold_02" : nType == 1 ? "guildpoint_2" : "gem_1");
    labelText1->setText(TableHelper::GetString(isManor ? 984 : 994));
    labelText2->setText(TableHelper::GetString(isManor ? 993 : 995));
    // A manor ignores nPrice. For the other types the button is enabled without comparing the
    // price with a balance here.
    if (isManor) return ShowManor();
    labelGold->setText(UICommon::GetDigitNumber(nPrice));
    UICommon::SetEnable(btnOK, true);
}

void UIGuildMenu9::ShowManor()
{
    const auto* const price = TableManager::instance()->mTableShop.Find(building);
    // A missing shop row counts as unaffordable: the price stays empty and the button disabled.
    // With a price of 500, 499 guild gold is too little and 500 is enough.
    const bool canPay = price && price->fPriceValue <= static_cast<float>(user().MunpaData.nGold);
    labelGold->setText(price ? UICommon::GetPrice(price->fPriceValue, canPay) : "");
    UICommon::SetEnable(btnOK, canPay);
}

void UIGuildMenu9::OnOk()
{
    if (_nType != 0) return Done();
    ReqCreate();
    OnClose();
}

void UIGuildMenu9::ReqCreate()
{
    // The callback is copied into the handler because the dialog closes right after sending,
    // without waiting for the reply.
    const auto built = [update = _callbackUpdate](const Held<_PACKET_RESPONSE_MUNPA_AGIT_CREATE>& reply) {
        user().AgitData.nLevel = reply->nMunpaAgitLevel;
        user().MunpaData.nGold = reply->nMunpaGold;
        TakeAuras(*reply);
        const auto guild = shownWindow<InterGuild>(NGType::Guild);
        if (!guild) return;
        guild->uiGuild->info->AgitOpen();
        if (guild->uiGuild->info->isActive()) update(); // not if the page was closed
    };
    packets().Send_ReqMunpaAgitCreate(covered(built), static_cast<int32_t>(user().dwPlayerID),
                                      static_cast<int32_t>(user().MunpaData.dwMunpaID), building);
}
