#include "features/shop/IAPManager.h"

#include "core/StringMng.h"
#include "device/AppsFlyerSingleton.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "features/shop/InterShop.h"
#include "net/Leaderboard.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/records/User.h"
#include "net/StartupServices.h"
#include "packets/Covered.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/InterWait.h"
#include "ui/NGUIManager.h"

namespace
{
constexpr float timeout = 30; // seconds for each reply

/// Returns the visible shop table row for a product id of the current store. Null if there is none.
const _TABLE_SHOP* goodsOf(const std::string& product)
{
    const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    const std::string where = "dwStoreType = {0} and trim(szProductID) = {1} and " +
                              std::string(service && service->IsFlag(StartupFlag::STORE) ? "dwOSType" : "dwVisible") +
                              " = 1";
    const auto goods = tables().Query(where, tables().mTableShop, +Purchase::GetMarkeType(), product);
    if (goods.empty())
        Log::error(StringMng::Format("[Purchase] OnPurchaseSuccess => shopItems.count = 0, szQuery={0}, id={1}", where,
                                     product));
    return goods.empty() ? nullptr : goods[0];
}

/// Returns the id of the paying character from the receipt. 0 if the receipt does not name one, as in earlier versions: any
/// character can then receive the goods.
uint32_t buyerOf(const Purchase::ProductReceipt& receipt)
{
    try {
        return static_cast<uint32_t>(Json::parse(receipt.original)["developerPayload"].toInt());
    } catch (const JsonError&) {
        return 0;
    }
}

/// Whether `player` is the character whose record is loaded: the current character or, in the character selection, the one
/// played last.
bool isPlaying(uint32_t player) { return GameData::Inst()->_UserData && user().dwPlayerID == player; }

/// Reports a delivered purchase to the advertising service.
void reportPurchase(int32_t shopID, float price, const std::string& currency)
{
    const auto answered = [](ReturnCode code, const Json& reply) {
        if (code == ReturnCode::OK && reply["returncode"].toInt() == 1) AppsFlyerSingleton::SendEventFirstPayment();
    };
    Leaderboard::instance()->Request("firstpayment", Json::object({{"playerid", user().dwPlayerID}}), answered);
    AppsFlyerSingleton::SendEventPurchase(shopID, price, currency);
}
} // namespace

void IAPManager::StartIAP()
{
    if (!std::exchange(initialization, true)) {
        std::optional<std::vector<std::string>> products;
        for (const _TABLE_SHOP* goods :
             tables().Query("dwPriceType = {0} and dwStoreType = {1}", tables().mTableShop,
                            +eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MONEY, +Purchase::GetMarkeType()))
        {
            const std::string id(goods->GetProductID());
            if (id.empty()) continue;
            if (!products) products.emplace();
            if (std::ranges::find(*products, id) == products->end()) products->push_back(id);
        }
        Purchase::instance()->Setup(products, {}, {}, {this, &IAPManager::OnPurchaseSuccess});
    }
    for (Paid& paid : paid_) paid.isDue = true;
    Resume();
}

std::string IAPManager::WhyClosed()
{
    const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    return service && service->isStoreClosed ? Localization::text("InterShop.WhyClosed") : "";
}

// ---- Paying

void IAPManager::OnPurchase(const _TABLE_SHOP& tbl)
{
    const auto open = std::ranges::find(paid_, tbl.GetProductID(), [](const Paid& paid) { return paid.receipt.id; });
    if (open == paid_.end()) return Pay(tbl);
    open->isDue = open->isWanted = true; // the store refuses another purchase until this one is finished
    Resume();
}

void IAPManager::Pay(const _TABLE_SHOP& tbl)
{
    const auto succeeded = [this](const auto& receipt) { Keep({.receipt = receipt, .isNew = true}); };
    Purchase::instance()->payForProduct(&tbl, std::to_string(user().dwPlayerID), {this, succeeded}, &OnPurchaseFailure);
}

void IAPManager::Keep(const Paid& paid)
{
    const auto& receipt = paid.receipt;
    Log::information(StringMng::Format("[Purchase] OnPurchaseSuccess => receipt=[ID : '{0}', Order Number : '{1}']",
                                       receipt.id, receipt.orderNumber));
    // A new receipt proves that the store has consumed the previous purchase, whatever its reply was.
    std::erase_if(paid_, [&](const Paid& before) { return before.receipt.id == receipt.id; });
    paid_.push_back(paid);
    Resume();
}

void IAPManager::OnPurchaseFailure(int resultCode, const std::string& msg)
{
    constexpr int cancelled = -1005;
    Log::information(StringMng::Format("[OnPurchaseFailure] (ResultCode={0})  msg={1}", resultCode, msg));
    InterMessage::Set(resultCode == cancelled ? TableHelper::GetString(378)
                                              : StringMng::Format("{0}\n(ResultCode={1})  {2}",
                                                                  TableHelper::GetString(377), resultCode, msg));
}

// ---- Delivery

void IAPManager::Resume()
{
    if (!delivery_ && GameData::Inst()->_UserData) delivery_ = startTask(DeliverAll());
}

/// Delivers one purchase after the other, so that the player sees each result.
Task IAPManager::DeliverAll()
{
    co_await NextFrame();
    for (;;) {
        // The client ignores most notifications until the player is in the zone.
        co_await Until([this] { return !NGUIManager::instance()->IsLoadedActive(NGType::Loading); });
        const auto next = std::ranges::find(paid_, true, &Paid::isDue);
        if (next == paid_.end()) co_return;
        const Paid due = *next;
        next->isDue = next->isWanted = next->isNew = false;
        const uint32_t buyer = buyerOf(due.receipt);
        Task one = buyer == 0 || isPlaying(buyer) ? RequestInAppBilling(due) : AskForBuyer(due);
        co_await one;
    }
}

/// Delivers to the current character only if the paying character does not exist on this server. Otherwise the purchase stays
/// open.
Task IAPManager::AskForBuyer(Paid paid)
{
    const auto answer = std::make_shared<std::optional<Json>>();
    Leaderboard::instance()->Request("loadotherplayer", Json::object({{"playerid", buyerOf(paid.receipt)}}),
                                     [answer](ReturnCode, const Json& reply) { *answer = reply; });
    const double until = Time::game() + timeout;
    co_await Until([&] { return *answer || Time::game() > until; });
    const Json buyer = answer->value_or(Json());
    if (buyer["returncode"].toInt() == ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER) {
        Task delivery = RequestInAppBilling(paid);
        co_await delivery;
    } else if (paid.isWanted) {
        const UserText name = buyer["nickname"].toText();
        InterMessage::Set(name.empty() ? TableHelper::GetString(364)
                                       : StringMng::Format(Localization::text("InterShop.PaidByOther"), name));
    }
}

Task IAPManager::RequestInAppBilling(Paid paid)
{
    const auto& receipt = paid.receipt;
    if (!GameData::Inst()->_UserData) co_return; // the player has logged out
    const uint32_t player = user().dwPlayerID;
    const _TABLE_SHOP* const tbl = goodsOf(receipt.id);
    if (!tbl) co_return;
    const auto dwShopID = static_cast<int32_t>(tbl->dwShopID);
    const float price = tbl->fPriceValue;
    const eSHOP_BUY_TYPE dwBuyType = tbl->dwBuyType; // copy, because the tables may be reloaded before the reply
    const auto detail = Purchase::instance()->GetPrudctDetail(*tbl);
    const std::string currency = detail ? detail->currency : "";
    Log::information(StringMng::Format("[Purchase] RequestInAppBilling => player={0}, dwShopID={1}, price={2}", player,
                                       dwShopID, price));

    const auto checked = std::make_shared<std::optional<ReturnCode>>();
    const Json body = Json::object(
        {{"playerid", player}, {"receipt", receipt.original}, {"signature", receipt.signature}, {"price", price}});
    Leaderboard::instance()->Request("playstore", body, [checked](ReturnCode code, const Json&) { *checked = code; });
    if (paid.isNew) InterWait::Show(true, timeout);
    const int32_t cover = WaitingCover::latest();
    double until = Time::game() + timeout;
    co_await Until([&] { return *checked || Time::game() > until; });
    if (paid.isNew) WaitingCover::hide(cover);
    if (*checked != ReturnCode::OK) {
        InterMessage::Set(TableHelper::GetString(364));
        co_return;
    }

    co_await Until([this] { return !UIBuyResult::IsShown(); });
    if (!isPlaying(player)) co_return; // another character is playing now
    const auto isAnswered = std::make_shared<bool>(false);
    const auto answered = [=, this](int32_t code, int32_t) {
        *isAnswered = true;
        Log::information(StringMng::Format("[Purchase] PurchaseResponse => ret={0}, dwShopID={1}", code, dwShopID));
        if (code < 1) return; // stays open until it can be delivered
        if (code == 1) reportPurchase(dwShopID, price, currency);
        ConsumeItem(static_cast<uint32_t>(dwShopID), receipt.orderNumber, paid.isWanted && code != 1);
    };
    InterShop::Send_ReqStorePurchase(dwShopID, receipt.original, receipt.signature, {this, answered}, dwBuyType);
    until = Time::game() + timeout;
    co_await Until([&] { return *isAnswered || Time::game() > until; });
    if (!*isAnswered) {
        InterWait::ShowPacket(false);
        InterMessage::Set(TableHelper::GetString(364));
    }
    co_await Seconds(1); // until the result panel is visible
}

void IAPManager::ConsumeItem(uint32_t dwShopID, const std::string& order, bool isWanted)
{
    const _TABLE_SHOP* const tbl = tables().mTableShop.Find(dwShopID);
    if (!tbl) return Log::error(StringMng::Format("[Purchase] ConsumeItem => Shop Id not found. (Id = {0})", dwShopID));
    const auto payAgain = [this, dwShopID](bool wants) {
        const _TABLE_SHOP* const goods = wants ? tables().mTableShop.Find(dwShopID) : nullptr;
        if (goods) Pay(*goods);
    };
    const auto consumed = [=, this](const std::string& id, const std::string& txid) {
        Log::information(StringMng::Format("[Purchase] consumeForPrudct Success => id = {0}, txid = {1}", id, txid));
        const auto paid = std::ranges::find(paid_, order, [](const Paid& each) { return each.receipt.orderNumber; });
        const bool isWantedSince = paid != paid_.end() && paid->isWanted; // requested during the consumption
        if (paid != paid_.end()) paid_.erase(paid);
        payAgain(isWanted || isWantedSince);
    };
    const auto failed = [=](int code, const std::string& msg) {
        Log::error(StringMng::Format("[Purchase] consumeForPrudct Failure => return = {0}, msg = '{1}'", code, msg));
        payAgain(isWanted); // if the purchase is still open, the store shows an error message
    };
    Purchase::instance()->consumeForPrudct(*tbl, {this, consumed}, {this, failed});
}
