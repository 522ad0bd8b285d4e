/*
 * Draws one goods entry of the shop and takes its purchase from the confirmation question to the
 * request. SetData resets the entry from a table row; sale or lucky shop data applied afterwards
 * redraw the price through ShownPrice. OnBuy takes its prices from ShownPrice too, so the question
 * follows the same reductions as the button. Limits, cooldown and arena lock all change the
 * button's state, which makes their order in SetData matter. Buy works from a snapshot and, after
 * a successful reply, updates the player's purchase record before it redraws the entry.
 */
#include "features/shop/ShopItem.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/arena/ArenaManager.h"
#include "features/shop/IAPManager.h"
#include "features/shop/InterShop.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/Purchases.h"
#include "player/User.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

#include <cstring>

namespace
{
PART("UI/Parts/ShopPrice.json", ShopPrice)
PART("UI/Parts/ShopItem.json", ShopItem)

using enum eSHOP_PRICE_TYPE;
using enum eSHOP_BUY_TYPE;

constexpr uint32_t arenaGroup = 11;
constexpr const char* tooExpensive = "[ff6060]";

bool isFree(eSHOP_PRICE_TYPE type)
{
    return type == SHOP_PRICE_TYPE_FREE_PREMIUM || type == SHOP_PRICE_TYPE_FREE_SOCIAL;
}
// Tells whether the price is a number of some currency or item. Type 0, real money and free offers
// are excluded, so they get no digits, no sale reduction and no red color.
bool isAmount(eSHOP_PRICE_TYPE type) { return +type != 0 && type != SHOP_PRICE_TYPE_MONEY && !isFree(type); }

bool canPay(const ShopItem::Price& price)
{
    return ShopItem::CheckPriceType(user(), price.type, price.itemID, price.value, false);
}

// The price from the store takes precedence. The table's price is the fallback when there is no
// product detail for the goods.
std::string storePrice(const _TABLE_SHOP& tbl)
{
    const auto detail = Purchase::instance()->GetPrudctDetail(tbl);
    return detail ? detail->price : Purchase::TablePrice(tbl);
}

void logPress(uint32_t group)
{
    static constexpr std::pair<uint32_t, const char*> events[] = {{1, "summon"},
                                                                  {6, "benefit_package"},
                                                                  {9, "lucky"},
                                                                  {11, "arena"},
                                                                  {12, "ruby"},
                                                                  {13, "diamond"},
                                                                  {14, "gold"},
                                                                  {21, "daily_limited"},
                                                                  {22, "potion"},
                                                                  {23, "functional"},
                                                                  {31, "monthly_benefits"},
                                                                  {41, "limited_gacha"},
                                                                  {42, "surprise_gacha"},
                                                                  {51, "costume_package"},
                                                                  {52, "costume_gacha"},
                                                                  {61, "friendspoint"},
                                                                  {62, "mileage"}};
    // Group 14, for example, is logged as "shop_buy_gold". A group without an entry is not logged.
    const auto event = std::ranges::find(events, group, &std::pair<uint32_t, const char*>::first);
    if (event != std::end(events)) Analytics::LogEvent(std::string("shop_buy_") + event->second);
}
} // namespace

// ---- Prices

void ShopPrice::Clear(bool bActive)
{
    sprite->setSpriteName("0");
    label->setText("");
    labelSale->setText("");
    labelSale->object()->setActive(false);
    object()->setActive(bActive);
}

void ShopPrice::Copy(const ShopPrice& source)
{
    // The atlas has to be copied along with the sprite name, because item icons and currencies
    // come from different atlases.
    sprite->setAtlas(source.sprite->atlas());
    sprite->setSpriteName(source.sprite->spriteName());
    label->setText(source.label->text());
    labelSale->setText(source.labelSale->text());
    labelSale->object()->setActive(source.labelSale->object()->isOn());
}

void ShopPrice::Sale(const std::string& salePrice)
{
    labelSale->object()->setActive(true);
    // The old text must reach labelSale before label is overwritten, as this reference may point
    // into the label. The color prefix is cut off, so "[ff6060]500" becomes "[s]500" and the
    // regular price is not shown in red.
    const std::string& old = label->text();
    labelSale->setText("[s]" + (old.starts_with(tooExpensive) ? old.substr(std::strlen(tooExpensive)) : old));
    label->setText(salePrice);
}

ShopItem::Price ShopItem::ShownPrice(int32_t choice) const
{
    Price price = PriceOf(*tbl, choice);
    // The lucky shop replaces the first price's value but keeps its currency. This comes before
    // the sale step, which would reduce the replaced value.
    if (luckyShop && choice == 0) price.value = luckyShop->nPriceValue;
    const auto* const sale = bSale && isAmount(price.type)
                                 ? GetSaleData(GameData::Inst()->SaleShopInfo, static_cast<int32_t>(tbl->dwShopID))
                                 : nullptr;
    if (!sale) return price;
    const auto usual = static_cast<int64_t>(price.value);
    // The reduction is computed in whole numbers and rounded down: 999 at 15 percent gives 14985 /
    // 100 = 149, so the price is 850.
    price.value = static_cast<double>(usual - usual * sale->nSaleValue / 100);
    return price;
}

void ShopItem::ShowPrice(ShopPrice& info, int32_t choice)
{
    info.Clear(true);
    const Price usual = PriceOf(*tbl, choice), price = ShownPrice(choice);
    const bool isItem = price.type == SHOP_PRICE_TYPE_ITEM;
    info.sprite->setAtlas(Assets::load<Atlas>(isItem ? "UI/Icons/Items.png" : "UI/Parts/Currencies.png"));
    info.sprite->setSpriteName(InterShop::GetSpriteNameOfPriceType(price.type, price.itemID));
    // Free offers and real money stop at the icon. UpdatePrice then covers them with a text on the
    // button.
    if (!isAmount(price.type)) return;
    // The red color depends on the price after the reduction. With a balance of 80, goods reduced
    // from 100 to 70 are not marked.
    const std::string text = (canPay(price) ? "" : tooExpensive) + UICommon::GetDigitNumber(price.value);
    // In a sale the label first receives the regular price, because Sale() moves the label's text
    // to the struck-out label and then puts the reduced price in its place.
    info.label->setText(bSale ? UICommon::GetDigitNumber(usual.value) : text);
    if (bSale) info.Sale(text);
}

void ShopItem::UpdatePrice()
{
    const auto& [only, first, second] = priceInfo;
    for (const auto& info : priceInfo) info->Clear(info == only);
    labelButtonText->object()->setActive(false);
    ShowPrice(*only, 0);
    const auto type = eSHOP_PRICE_TYPE(tbl->dwPriceType);
    if (isFree(type)) ShowButtonText(TableHelper::GetString(479));
    if (type == SHOP_PRICE_TYPE_MONEY) ShowButtonText(storePrice(*tbl));
    if (tbl->dwPriceType2 == 0) return;
    // Two prices use the second and third price labels. The first price has already been worked
    // out for the single label, so it is copied, and the single label is hidden at the end.
    first->Copy(*only);
    first->object()->setActive(true);
    ShowPrice(*second, 1);
    only->object()->setActive(false);
}

void ShopItem::ShowButtonText(const std::string& text)
{
    for (const auto& info : priceInfo) info->object()->setActive(false);
    labelButtonText->object()->setActive(true);
    labelButtonText->setText(text);
    // Size and color are set on each call, because ShowTimeLeft changes them for the countdown and
    // a later text would otherwise inherit them.
    labelButtonText->setFontSize(22);
    labelButtonText->setColor({1, 1, 1, 1});
}

void ShopItem::SetEnable(bool enable)
{
    button->setEnabled(enable);
    goButtonFx->setActive(enable);
}

// ---- Content

void ShopItem::created()
{
    itemSlot->Clear();
    for (const Opt<Label>& label : {Opt<Label>(labelName), labelSaving, labelLimit}) label->setText("");
    spriteIcon->setSpriteName("0");
    for (const Opt<Label>& label : {labelCondition, labelAddProvision, labelArenaLock})
        label->object()->setActive(false);
    goFirstBuy->setActive(false);
    for (const auto& info : priceInfo) info->Clear(info == priceInfo[0]);
    labelButtonText->object()->setActive(false);
    goButtonFx->setActive(false);
    spriteContents->object()->setActive(false);
    spriteSoldout->object()->setActive(false);
}

void ShopItem::SetData(const _TABLE_SHOP& newTbl)
{
    // Keeps a pointer to the row, not a copy, so the row must outlive its use here.
    tbl = &newTbl;
    // Sale and lucky shop state of the previous goods must be gone before UpdatePrice runs, or
    // their reduction would be applied to the new price.
    remove = bSale = false;
    luckyShop.reset();
    // Starts enabled, since the limit and arena checks below can disable the button but do not
    // enable it.
    button->setEnabled(true);
    labelName->setText(tbl->ShopName());
    itemSlot->Clear();
    spriteIcon->object()->setActive(true);
    AtlasLink::UISprite(spriteIcon, tbl->dwIcon);

    const bool hasBonus = !tbl->szAddprovision.empty() && tbl->dwBuyType != SHOP_BUY_TYPE_ITEM;
    labelAddProvision->object()->setActive(hasBonus);
    labelAddProvision->setText(hasBonus ? tbl->szAddprovision : "");
    constexpr uint32_t pointsBack = 269;
    // A value of 0 shows nothing and 1 shows a fixed text without a number. Other values are shown
    // as a number followed by the text.
    labelSaving->setText(tbl->dwMileage == 0 ? ""
                         : tbl->dwMileage == 1
                             ? Localization::text("InterShop.PointBack")
                             : UICommon::GetDigitNumber(tbl->dwMileage) + TableHelper::GetString(pointsBack));
    UpdatePrice();
    ShowTag();
    goFirstBuy->setActive(tbl->dwFirstBuy == 1 && !UIShop::IsFirstBought(tbl->dwShopID));
    // Goods without a cooldown do not use the button effect. The reference is emptied as well, so
    // that later SetEnable calls do not reach a destroyed object.
    if (tbl->dwFreeCooltime == 0 && goButtonFx) {
        goButtonFx->destroy();
        goButtonFx = {};
    }
    spriteSoldout->object()->setActive(false);
    UpdateLimitInfo();
    UpdateTimer(false);
    // Comes after UpdateTimer, which can enable the button again, so that a locked league still
    // ends up disabled.
    CheckArenaLock();
    spriteContents->object()->setActive(tbl->dwAddIcon != 0);
    if (tbl->dwAddIcon != 0) AtlasLink::UISprite(spriteContents, tbl->dwAddIcon, true);
}

/// Shows the tag of the goods, such as "New", and sets the object's name, by which the shop sorts its list.
void ShopItem::ShowTag()
{
    const auto show = [&](int order, uint32_t id, const std::string& text) {
        object()->name = StringMng::Format("{0}_{1}", order, id);
        labelCondition->object()->setActive(!text.empty());
        labelCondition->setText(text);
    };
    const uint32_t id = tbl->dwShopID;
    // The last decimal digit selects the tag: 23 counts as 3, and goods with id 1205 are then
    // named "0_1205".
    switch (tbl->dwEventLineUp % 10) {
    case 1: return show(1, id, TableHelper::GetString(161));
    case 2: return show(2, id, TableHelper::GetString(275));
    case 3: return show(0, id, TableHelper::GetString(160));
    case 4: return show(3, id, "30% OFF");
    case 5: return show(3, id, "50% OFF");
    // Untagged goods with a successor carry the successor's id in their name: 1205 followed by
    // 1206 becomes "3_1206".
    default: return show(3, tbl->dwNextShopID != 0 ? tbl->dwNextShopID : id, "");
    }
}

void ShopItem::ShowBoughtItem()
{
    const auto item = static_cast<int32_t>(tbl->dwBuyValue), count = static_cast<int32_t>(tbl->dwValueCount);
    const bool isItem = tables().mTableItem.Find(item) != nullptr;
    // If dwBuyValue is not a known item id, the slot gets item 0 and the goods' own icon stays
    // visible. The quantity is then written to the slot's label separately, after the slot has
    // been set.
    itemSlot->SetItemIcon(isItem ? item : 0, count);
    spriteIcon->object()->setActive(!isItem);
    if (!isItem) itemSlot->labelCount->setText(UICommon::GetDigitNumber(count));
}

void ShopItem::UpdateLuckyShop(const _LUCKY_SHOP_INFO& luckyShopInfo)
{
    // Stored before UpdatePrice, because ShownPrice reads the offer's price from here. For an
    // unknown item the name is emptied and the rest of the entry stays as it was.
    luckyShop = luckyShopInfo;
    const _TABLE_ITEM* const item = tables().mTableItem.Find(luckyShop->nItemID);
    labelName->setText(item ? item->ItemName() : "");
    if (!item) return;
    itemSlot->SetItemIcon(luckyShop->nItemID, luckyShop->nCount);
    spriteIcon->object()->setActive(false);
    UpdatePrice();
    // A count of 0 means sold out: the offer stays visible but cannot be bought.
    if (luckyShop->nCount != 0) return;
    SetEnable(false);
    spriteSoldout->object()->setActive(true);
}

void ShopItem::UpdateSaleData()
{
    bSale = GetSaleData(GameData::Inst()->SaleShopInfo, static_cast<int32_t>(tbl->dwShopID)) != nullptr;
    // Free offers and real money also show a text on the button, so they are skipped here. They
    // have no amount to reduce.
    if (!labelButtonText->object()->isOn()) UpdatePrice();
}

void ShopItem::UpdateLimitInfo()
{
    constexpr uint32_t yours = 539, firstText = 270; // text of eLIMITTYPE_ACCOUNT
    const bool isLimited =
        tbl->dwTimeLimitType >= eLIMITTYPE::eLIMITTYPE_ACCOUNT && tbl->dwTimeLimitType <= eLIMITTYPE::eLIMITTYPE_DAY;
    labelLimit->setText(HasCostume(user(), *tbl, tables()) ? TableHelper::GetString(yours) : "");
    if (isLimited) {
        const _SHOP_DATA* const bought = GetShopData(user(), tbl->dwShopID);
        // The limit types have consecutive texts: type 1 uses 270, type 3 uses 272. Goods without
        // a purchase record count as bought 0 times. For limited goods this replaces the ownership
        // text set above.
        labelLimit->setText(
            TableHelper::GetString(firstText + static_cast<uint32_t>(+tbl->dwTimeLimitType) - 1) + " " +
            StringMng::Format(TableHelper::GetString(274), bought ? bought->nCount : 0, tbl->dwTimeLimit_Count));
    }
    // This can only disable the button. SetData and the cooldown methods are what enable it again.
    if (IsLimitReached(user(), *tbl)) SetEnable(false);
}

void ShopItem::CheckArenaLock()
{
    if (tbl->dwShopGroup != arenaGroup || !labelArenaLock) return;
    const auto needed = static_cast<int32_t>(tbl->dwLimitLeagueArena2);
    // Reaching the required league is enough: with 4 required, league 3 is locked and league 4 is
    // not.
    const bool isLocked = ArenaManager::ArenaTeamData().nLeague < needed;
    labelArenaLock->object()->setActive(isLocked);
    if (!isLocked) return;
    button->setEnabled(false);
    if (const _TABLE_ARENA2_LEAGUE* const league = tables().mTableArena2League.Find(needed))
        labelArenaLock->setText(StringMng::Format(TableHelper::GetString(349), league->LeagueName()));
}

// ---- Cooldown

void ShopItem::ShowTimeLeft(TimeSpan left)
{
    SetEnable(false);
    if (left.ticks <= 0) return; // waits for the server to end the cooldown
    ShowButtonText(TableHelper::GetString(480) + " " + UICommon::GetStringTimeSpanSimple(left));
    labelButtonText->setFontSize(18);
    labelButtonText->setColor({0.5f, 1, 1, 1});
}

void ShopItem::UpdateTimer(bool)
{
    if (tbl->dwFreeCooltime == 0) return;
    // Free offers take their waiting time from the player's dates instead of a purchase record, so
    // they have their own method.
    if (isFree(eSHOP_PRICE_TYPE(tbl->dwPriceType))) return UpdateFreeTimer();
    if (const _SHOP_DATA* const bought = GetShopData(user(), tbl->dwShopID)) {
        // Once the limit is reached, waiting does not help, so no countdown replaces the price.
        if (IsLimitReached(user(), *tbl)) return;
        // The cooldown is stored in minutes: 90 becomes 5400 seconds after the purchase. The
        // remaining time is measured against the server's clock, not the device's.
        const DateTime end = GetDateTime(bought->dtBuyTime) + TimeSpan::seconds(tbl->dwFreeCooltime * 60.0);
        ShowTimeLeft(end - GameData::Inst()->GetServerDateTimeNow());
    } else if (!button->isEnabled()) {
        SetEnable(true);
        UpdatePrice();
    }
}

void ShopItem::UpdateFreeTimer()
{
    if (IsLimitReached(user(), *tbl)) return;
    const bool isSocial = eSHOP_PRICE_TYPE(tbl->dwPriceType) == SHOP_PRICE_TYPE_FREE_SOCIAL;
    // The two kinds of free offers wait for separate dates, so using one does not start the wait
    // of the other.
    const auto next = isSocial ? eDATETIME::DATETIME_SHOP_FREE_SOCIAL : eDATETIME::DATETIME_SHOP_FREE_PREMIUM;
    const bool waits = IsDateTime(user(), next);
    labelCondition->object()->setActive(!waits);
    labelCondition->setText(waits ? "" : TableHelper::GetString(160));
    if (waits) return ShowTimeLeft(GetDateTime(user(), next) - GameData::Inst()->GetServerDateTimeNow());
    SetEnable(true);
    // Puts back the text, size and color that the countdown had replaced.
    ShowButtonText(TableHelper::GetString(479));
}

// ---- Buying

void ShopItem::OnBuy()
{
    logPress(tbl->dwShopGroup);
    std::string name = tbl->ShopName(), about = tbl->Description();
    // In the lucky shop the question names the offered item. If the slot has no item row, the
    // goods' own texts remain.
    if (const _TABLE_ITEM* const item = luckyShop ? itemSlot->tblItem : nullptr) {
        name = item->ItemName();
        about = item->ItemComment();
    }
    // The prices are fixed when the question opens, so a later change to the entry does not alter
    // what the player agreed to.
    const std::array prices{ShownPrice(0), ShownPrice(1)};
    const bool hasChoice = +prices[1].type != 0;
    const Offer offer{tbl, luckyShop.has_value(), bSale};
    const auto answered = [row = Ref(this), offer, prices, hasChoice](bool first) {
        // With one price, false means refusal and nothing is bought. With two prices both buttons
        // buy: true pays the first price, false the second.
        if (first || hasChoice) Buy(row, offer, prices[first ? 0 : 1], first ? 0 : 1);
    };
    std::string text = name;
    if (StringMng::IsValid(about)) text += "\n\n" + about;
    // With two prices the amounts appear on the buttons instead of in the text.
    if (!hasChoice && isAmount(prices[0].type)) text += "\n\n" + PriceText(prices[0]);
    if (const auto detail = Purchase::instance()->GetPrudctDetail(*tbl); detail && !detail->note.empty())
        text += "\n\n" + detail->note;
    MessageBox::MessageData question(text, answered, 0, MessageBox::BS_OKCANCEL, TableHelper::GetString(611));
    if (hasChoice) {
        const auto show = [](const Price& price) {
            return MessageBox::MessageData::ButtonCustomizing(PriceText(price), false, !canPay(price), ItemOf(price), 0,
                                                              static_cast<int32_t>(price.value));
        };
        question.button1 = show(prices[0]);
        question.button2 = show(prices[1]);
    }
    MessageBox::Set(question);
}

void ShopItem::Buy(const Ref<ShopItem>& row, const Offer& offer, const Price& price, int32_t choice)
{
    const _TABLE_SHOP& goods = *offer.tbl;
    // Checked after the answer, because balance, limits and inventory may have changed while the
    // question was open.
    if (!CheckBuyCondition(goods, price)) return;
    const auto id = static_cast<int32_t>(goods.dwShopID);
    // Must come before the test for real money: a lucky shop offer has its own request, whatever
    // its currency.
    if (offer.lucky) return InterShop::Send_ReqBuyLuckyShopItem(id);
    if (price.type == SHOP_PRICE_TYPE_MONEY) return IAPManager::Inst()->OnPurchase(goods);

    // Counts the purchase even if the player has left the shop.
    const auto bought = [row, &goods](bool ok, int32_t shopID, int32_t count) {
        if (!ok) return;
        // The record must be updated first, since UpdateLimitInfo and UpdateTimer read the count
        // and the time of purchase from it.
        if (goods.dwTimeLimitType != eLIMITTYPE::eLIMITTYPE_NONE) UpdateShopData(user(), shopID, count);
        // By now the entry may be gone or may show other goods. Comparing the row pointers keeps
        // it from being redrawn for the wrong goods.
        if (row && row->tbl == &goods) {
            row->UpdateLimitInfo();
            row->UpdateTimer(false);
        }
        if (goods.dwNextShopID != 0) CoroutineAgent::DelaySecondsRoutine([] { InterShop::UpdateGoods(); }, 1);
    };
    const auto send = [bought, id, choice, offer, &goods] {
        if (goods.dwShopGroup == arenaGroup)
            InterShop::Send_ReqBuyArenaItem(id, 1, bought, goods.dwBuyType);
        else
            InterShop::Send_ReqItemBuy(id, 1, choice, offer.sale ? 1 : 0, bought, goods.dwBuyType, true);
    };
    // For these two types the request waits until the result window has been obtained and given
    // its goods and retry action. Other goods are requested at once.
    if (goods.dwBuyType != SHOP_BUY_TYPE_GACHA && goods.dwBuyType != SHOP_BUY_TYPE_GACHA_SEQUENCE) return send();
    InterWait::Show(true);
    InterShop::GetUIBuyResult([send, &goods, again = Action(row, &ShopItem::OnBuy)](const Ref<UIBuyResult>& result) {
        result->tbl = &goods;
        // A retry starts again at OnBuy, so the player is asked once more, with the prices that
        // apply then.
        result->actionRetry = again;
        send();
    });
}
