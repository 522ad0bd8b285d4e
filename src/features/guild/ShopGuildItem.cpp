/*
 * Fills one entry of the guild shop from a table row and carries its purchase from the button to
 * the reply. SetData stores the row, which the other methods read through `tbl`, so it has to run
 * first. UpdateLimitInfo combines the price, the guild's level and the player's earlier purchases
 * into the state of the button. OnBuy asks for confirmation, then checks the conditions and sends
 * the request. A successful reply updates the player's shop data, from which UpdateLimitInfo
 * computes the limit again.
 */
#include "features/guild/ShopGuildItem.h"

#include "core/Culture.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterGuildShop.h"
#include "features/shop/InterShop.h"
#include "features/shop/ShopItem.h"
#include "features/shop/ShopPriceButton.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/Purchases.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/ShopGuildItem.json", ShopGuildItem)

using enum eSHOP_PRICE_TYPE;

/// Whether a purchase counts towards the limit. `left`: time until it no longer does; 0 for permanent limits.
bool stillCounts(const _SHOP_DATA& bought, const _TABLE_GUILD_STORE& goods, TimeSpan& left)
{
    left = {};
    if (goods.dwTerm == eLIMITTYPE::eLIMITTYPE_ACCOUNT) return true;
    // IsRemainTime decides for the terms other than account and minutes, and gets `left` to fill.
    if (goods.dwTerm != eLIMITTYPE::eLIMITTYPE_MINUTE) return IsRemainTime(bought.dtBuyTime, goods.dwTerm, left);
    // For minute limits the row itself gives the length of the term, so dwTermTime is added to
    // what RemainTime returns for the purchase.
    left = RemainTime(bought.dtBuyTime) + TimeSpan::minutes(goods.dwTermTime);
    return left > TimeSpan();
}
} // namespace

void ShopGuildItem::SetData(const _TABLE_GUILD_STORE& newTbl)
{
    // Keeps the address, not a copy, so the table row must outlive this item.
    tbl = &newTbl;
    labelName->setText(tbl->Name());
    AtlasLink::UISprite(spriteIcon, static_cast<uint32_t>(tbl->dwIcon));
    ShowTag();
    UpdateLimitInfo();
}

/// Shows the tag, and sets the object name that the shop sorts by.
void ShopGuildItem::ShowTag()
{
    struct Tag
    {
        int32_t order;
        uint32_t text;
    };
    // Indexed by dwTag. `order` becomes the prefix of the object name, and text 0 means no tag
    // label. A row with dwTag 3 and dwID 12 is named "0_12" and so sorts before the untagged
    // "4_12".
    static constexpr std::array<Tag, 5> tags{{{4, 0}, {1, 161}, {2, 275}, {0, 160}, {3, 540}}};
    // A tag outside the table is treated as untagged instead of reading past the array.
    const Tag& tag = tags[tbl->dwTag >= 0 && tbl->dwTag < std::ssize(tags) ? static_cast<size_t>(tbl->dwTag) : 0];
    object()->name = StringMng::Format("{0}_{1}", tag.order, tbl->dwID);
    UICommon::Show(labelCondition, tag.text != 0);
    if (tag.text != 0) labelCondition->setText(TableHelper::GetString(tag.text));
}

void ShopGuildItem::ShowButtonText(const std::string& text)
{
    // The text and the pair of icon and number share the button, so an empty text brings the pair
    // back.
    UICommon::Show(labelButtonText, !text.empty());
    UICommon::Show(spriteButtonIcon, text.empty());
    UICommon::Show(labelButtonValue, text.empty());
    labelButtonText->setText(text);
}

void ShopGuildItem::ShowPrice()
{
    const auto type = eSHOP_PRICE_TYPE(tbl->dwPriceType);
    spriteButtonIcon->setSpriteName(InterShop::GetSpriteNameOfPriceType(type, 0));
    const bool isFree = type == SHOP_PRICE_TYPE_FREE_PREMIUM || type == SHOP_PRICE_TYPE_FREE_SOCIAL;
    const bool isMoney = type == SHOP_PRICE_TYPE_MONEY;
    labelButtonValue->setText(isFree || isMoney ? "" : UICommon::GetDigitNumber(tbl->dwPriceValue));
    ShowButtonText(isFree    ? TableHelper::GetString(479)
                   : isMoney ? Culture::of("ko-KR").currency(tbl->dwPriceValue)
                             : "");
}

void ShopGuildItem::UpdateLimitInfo()
{
    constexpr uint32_t firstText = 270; // text of eLIMITTYPE_ACCOUNT
    const bool isTooLow = user().MunpaData.nLevel < tbl->dwMunpaLV;
    std::string block = isTooLow ? StringMng::Format(TableHelper::GetString(199), tbl->dwMunpaLV) : "";
    bool isReached = false;
    // Must come before the limit check, which may replace the price by a waiting time. It also
    // restores the price once that time is over.
    ShowPrice();
    labelLimit->setText("");
    if (tbl->dwTerm != eLIMITTYPE::eLIMITTYPE_NONE) {
        TimeSpan left;
        _SHOP_DATA* const bought = GetShopData(user(), tbl->dwID);
        // An expired purchase is cleared in the player's own data through the pointer, so the
        // count below starts again.
        if (bought && !stillCounts(*bought, *tbl, left)) *bought = {};
        const int32_t count = bought ? bought->nCount : 0;
        isReached = count >= tbl->dwTermCount;
        const bool hasPrefix = tbl->dwTerm != eLIMITTYPE::eLIMITTYPE_MINUTE;
        // The texts follow the order of the terms: a term with the value 1 gives 270, one with the
        // value 2 gives 271. Minute limits show no prefix.
        const uint32_t prefix = firstText + static_cast<uint32_t>(+tbl->dwTerm) - 1;
        labelLimit->setText((hasPrefix ? TableHelper::GetString(prefix) + " " : "") +
                            StringMng::Format(TableHelper::GetString(274), count, tbl->dwTermCount));
        // A limit that ends shows its remaining time on the button. A permanent one has `left` at
        // 0 and shows the sold-out text, unless the message about the guild's level already takes
        // that place.
        if (isReached && left > TimeSpan())
            ShowButtonText(TableHelper::GetString(480) + " " + UICommon::GetStringTimeSpanSimple(left));
        else if (isReached && block.empty())
            block = Localization::text("InterShop.SoldOut");
    }
    labelBlock->setText(block);
    UICommon::Show(labelBlock, !block.empty());
    button->setEnabled(!isTooLow && !isReached);
}

void ShopGuildItem::OnBuy()
{
    const _TABLE_GUILD_STORE& goods = *tbl;
    constexpr int32_t intoStorage = 2;
    const ShopItem::Price price{eSHOP_PRICE_TYPE(goods.dwPriceType), 0, double(goods.dwPriceValue)};
    const std::string where = goods.dwToSend == intoStorage ? "\n" + TableHelper::GetString(177) : "";
    // Holds the item by Ref and tests it, since the list may be gone when the reply comes. The
    // shop data is updated before that test, so the purchase is counted either way.
    const auto bought = [row = Ref(this), &goods](bool ok, int32_t shopID, int32_t count) {
        if (!ok || goods.dwTerm == eLIMITTYPE::eLIMITTYPE_NONE) return;
        UpdateShopData(user(), shopID, count);
        if (row) row->UpdateLimitInfo();
    };
    ShopPriceButton::Ask(goods.Name(), goods.Description() + where, ShopItem::PriceText(price), [&goods, bought] {
        // Checked after the confirmation, so that the balance and the place are those at the time
        // of sending.
        if (CheckBuyCondition(goods)) InterGuildShop::Send_ReqBuyMunpaItem(static_cast<int32_t>(goods.dwID), 1, bought);
    });
}

bool ShopGuildItem::CheckBuyCondition(const _TABLE_GUILD_STORE& tbl)
{
    constexpr int32_t onlyMaster = 1;
    if (tbl.dwBuyer == onlyMaster && !InterGuild::IsInMastersPlace()) {
        MessageBox::Set(TableHelper::GetString(840));
        return false;
    }
    const auto type = eSHOP_PRICE_TYPE(tbl.dwPriceType);
    if (type == SHOP_PRICE_TYPE_ITEM || type == SHOP_PRICE_TYPE_ARENA3VS3) return false; // not used in this shop
    return ShopItem::CheckPriceType(user(), type, 0, tbl.dwPriceValue, true);
}
