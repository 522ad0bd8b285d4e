/*
 * Runs the shop window, along with the purchases, sales and badge checks that other windows start
 * through static functions. A purchase sends a request with two callbacks: on success the player's
 * balances and any new items are stored first, then the result is shown, and the caller is told
 * last. Random goods appear in a result panel that is loaded when needed and destroyed when the
 * shop closes. CheckBadgeTab() works out the badges for both the tabs and the path that leads to
 * the window. The tab catalogue and the lucky shop and sale flags are static members of UIShop.
 */
#include "features/shop/InterShop.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/shop/IAPManager.h"
#include "features/shop/ShopReplies.h"
#include "hud/InterItemAcquire.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Purchases.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Currencies.h"
#include "player/GameData.h"
#include "player/Purchases.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/MessageOffer.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterShop.prefab", InterShop)

constexpr int32_t specialsKey = 100'006; // badge of the type with random goods, gifts and sales

bool isDrawn(eSHOP_BUY_TYPE type)
{
    return type == eSHOP_BUY_TYPE::SHOP_BUY_TYPE_GACHA || type == eSHOP_BUY_TYPE::SHOP_BUY_TYPE_GACHA_SEQUENCE;
}
} // namespace

// ---- Window

void InterShop::created() { UICommon::Show(uiShopRecommend, false); }

void InterShop::started() { uiTitlebar->SetTitle(TableHelper::GetString(216)); }

void InterShop::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Draws the goods that are already known, before the two requests below ask the server for the
    // current lucky shop and sale.
    UpdateData();
    CheckNewContent(false);
    UIShop::Send_ReqLuckyShopList();
    UIShop::Send_ReqGetSaleShop();
    // Hides the offer in the main menu. With false, `nShowGoods` keeps its value, so OnClose() can
    // still tell whether an offer was due.
    UIShop::UpdateShowGoods(false);
}

void InterShop::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // 1 is set by UpdateShowGoods(true). From 2 on, that function only hides the offer, until the
    // character is left and the value returns to 0.
    if (UIShop::nShowGoods == 1) UIShop::nShowGoods = 2;
    checkBadge(NGType::Shop);
    if (!uiBuyResult) return;
    // GetUIBuyResult() has registered the panel as a focus object, so it is taken off that list
    // before it is destroyed. The null below makes the next call load a new panel instead of using
    // the destroyed one.
    NGUIManager::instance()->RemoveFocusObject(uiBuyResult->object());
    uiBuyResult->object()->destroy();
    uiBuyResult = nullptr;
}

void InterShop::UpdateData()
{
    uiTitlebar->UpdateData(false);
    uiShop->UpdateData(true);
}

void InterShop::UpdateRubyGold() { uiShop->UpdatePrices(); }

void InterShop::UpdateGoods()
{
    showOrMark<InterShop>(NGType::Shop, [](InterShop& shop) { shop.uiShop->UpdateData(false); });
}

void InterShop::OnOpenTab(uint32_t newShopType, uint32_t newShopGroup)
{
    // A group without goods for this player has no tab. That also happens to groups sold only for
    // money while the store is closed, so the player is told the reason if there is one.
    if (!UIShop::IsValidTab(newShopType, newShopGroup)) {
        if (const std::string why = IAPManager::WhyClosed(); !why.empty()) MessageBox::Set(why);
        return;
    }
    const auto shop = window<InterShop>(NGType::Shop);
    if (!shop) return;
    if (shop->IsActive()) return shop->uiShop->ChangeTab(newShopType, newShopGroup);
    // OnOpen() runs on the next frame and finds the wanted tab already stored in the panel.
    shop->uiShop->shopType = newShopType;
    shop->uiShop->shopGroup = newShopGroup;
    CoroutineAgent::OnNextFrameRoutine({shop, [shop, newShopType, newShopGroup] {
                                            shop->OnOpen();
                                            shop->uiShop->ChangeTab(newShopType, newShopGroup);
                                        }});
}

// ---- Badges

void InterShop::CheckNewContent(bool)
{
    CoroutineAgent::OnNextFrameRoutine(
        {this, [this] {
             // Clearing and adding happen in the same step, so a tab whose reason has gone loses
             // its badge.
             ClearBadgeTabCurData();
             CheckBadgeTab({this, [this](int32_t tabKey) { AddBadgeTabCurData(tabKey, 1, {}); }});
         }});
}

// Each reason for a badge is reported twice, first for the main tab and then for the subtab: a
// lucky shop update gives 100006 and then LUCKYGROUP. Two reasons at once repeat 100006, so
// callers must accept duplicates.
void InterShop::CheckBadgeTab(const Callback<void(int32_t tabKey)>& actionTab)
{
    const auto report = [&](int32_t tabKey) {
        actionTab(specialsKey);
        actionTab(tabKey);
    };
    // A free gift is due if the player's class has one, its limit is not used up and its date
    // check is false. Without a purchase record, nothing has been taken yet. With a limit of 1, a
    // recorded count of 1 means sold out.
    const auto isDue = [](eSHOP_PRICE_TYPE type, eDATETIME next) {
        const _TABLE_SHOP* const gift = GetTable(type);
        const _SHOP_DATA* const taken = gift ? GetShopData(user(), gift->dwShopID) : nullptr;
        const bool isSoldOut = taken && std::cmp_greater_equal(taken->nCount, gift->dwTimeLimit_Count);
        return gift && !isSoldOut && !IsDateTime(user(), next);
    };
    // Both free gifts share subtab 1, so one report covers them.
    if (isDue(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_FREE_PREMIUM, eDATETIME::DATETIME_SHOP_FREE_PREMIUM) ||
        isDue(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_FREE_SOCIAL, eDATETIME::DATETIME_SHOP_FREE_SOCIAL))
        report(1);
    if (UIShop::bUpdateLuckyShop) report(UIShop::LUCKYGROUP);
    const _SALE_SHOP_INFO& sale = GameData::Inst()->SaleShopInfo;
    // The badge stays until `nSeenSale` holds the id of this sale. A later sale with another id
    // brings it back.
    if (IsSaleTime(sale) && sale.nSaleID != UIShop::nSeenSale) report(UIShop::SALEGROUP);
}

BADGE(NGType::Shop, InterShop, Repeat)
void InterShop::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool hasNews = false;
    // CheckBadgeTab() reads the record of the current player, so it is skipped while there is no
    // user data. The answer is then false.
    if (GameData::Inst()->_UserData) CheckBadgeTab([&](int32_t) { hasNews = true; });
    actionResult(hasNews);
}

const _TABLE_SHOP* InterShop::GetTable(eSHOP_PRICE_TYPE shopPriceType)
{
    const auto ownClass = static_cast<uint32_t>(+GetShopClass(user()));
    for (const _TABLE_SHOP* goods : tables().Query("dwPriceType == {0}", tables().mTableShop, +shopPriceType))
        if (goods->dwClass == 0 || goods->dwClass == ownClass) return goods;
    return nullptr;
}

// ---- Buying

namespace
{
/// Shows random items in the result panel, or only a message if the shop window is not visible. For other goods, shows a
/// message if `message` is set.
template <class Reply> void showBought(const Held<Reply>& reply, int32_t shopID, eSHOP_BUY_TYPE type, bool message)
{
    if (!isDrawn(type) || !shownWindow<InterShop>(NGType::Shop)) {
        if (message || isDrawn(type)) InterMessage::Set(TableHelper::GetString(615));
        return;
    }
    // Everything is captured by value, because the panel may still have to be loaded and this then
    // runs after showBought() has returned.
    InterShop::GetUIBuyResult([=](const Ref<UIBuyResult>& result) {
        const _TABLE_SHOP* const goods = tables().mTableShop.Find(shopID);
        // The retry action belongs to the goods shown before. It survives only if the same goods
        // are bought again.
        if (result->tbl != goods) result->actionRetry = {};
        result->tbl = goods;
        // Only some reply types have this list. For the others this branch is not compiled, and
        // they use `ItemData`.
        if constexpr (requires { reply->ItemDataSequence; })
            if (type == eSHOP_BUY_TYPE::SHOP_BUY_TYPE_GACHA_SEQUENCE) return result->SetData(reply->ItemDataSequence);
        result->SetData(reply->ItemData);
    });
}

// Adds each item list that the reply type has to the player's items. UpdateInven() announces what
// was gained.
template <class Reply> void takeItems(const Reply& reply)
{
    UpdateItemData(user(), reply.ItemData, InterShop::UpdateInven);
    if constexpr (requires { reply.ItemDataBonus; })
        UpdateItemData(user(), reply.ItemDataBonus, InterShop::UpdateInven);
    if constexpr (requires { reply.ItemDataSequence; })
        UpdateItemData(user(), reply.ItemDataSequence, InterShop::UpdateInven);
    // A purchase can use up a free gift, so the badges are worked out again. This happens on the
    // next frame and therefore also counts what Send_ReqStorePurchase() records after this call.
    if (const auto shop = shownWindow<InterShop>(NGType::Shop)) shop->CheckNewContent(false);
}

/// Sends a purchase request. On success, updates the player's record before calling `actionResponse`.
template <class Request>
void buy(Request request, int32_t shopID, int32_t count, eSHOP_BUY_TYPE type, bool message,
         const InterShop::Bought& actionResponse)
{
    const auto bought = [=](const auto& reply) {
        // Balances and items come first, so that the result panel and `actionResponse` already see
        // the new state.
        takeBalances(*reply);
        takeItems(*reply);
        showBought(reply, shopID, type, message);
        actionResponse(true, shopID, count);
    };
    // The error code is dropped here. The caller learns only that the purchase failed.
    const auto refused = [=](int32_t) { actionResponse(false, shopID, count); };
    InterWait::ShowPacket(true);
    request(uncovering(bought, refused));
}
} // namespace

void InterShop::Send_ReqItemBuy(int32_t dwShopID, int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop,
                                Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage)
{
    // buy() does not know the packet. This lambda holds the arguments and receives the listener
    // from buy().
    const auto request = [=](const auto& listener) {
        packets().Send_ReqItemBuy(listener, dwShopID, nCount, nPaymentSelect, nSaleShop);
    };
    buy(request, dwShopID, nCount, dwBuyType, bBuyMessage, actionResponse);
}

void InterShop::Send_ReqBuyArenaItem(int32_t shopID, int32_t count, Bought actionResponse, eSHOP_BUY_TYPE dwBuyType)
{
    const auto request = [=](const auto& listener) { packets().Send_ReqBuyArenaItem(listener, shopID, count); };
    buy(request, shopID, count, dwBuyType, true, actionResponse);
}

void InterShop::Send_ReqBuyLuckyShopItem(int32_t dwShopID)
{
    const auto request = [=](const auto& listener) { packets().Send_ReqBuyLuckyShopItem(listener, dwShopID); };
    // On success the offers are requested again, so the list follows the server. After a refusal
    // it stays as it is.
    const auto answered = [](bool ok, int32_t, int32_t) {
        if (ok) UIShop::Send_ReqLuckyShopList();
    };
    buy(request, dwShopID, 1, eSHOP_BUY_TYPE::SHOP_BUY_TYPE_LUCKY_SHOP, true, answered);
}

void InterShop::Send_ReqStorePurchase(int32_t dwShopID, const std::string& szPurchaseInfo,
                                      const std::string& szSignature,
                                      Callback<void(int32_t code, int32_t shopID)> actionResponse,
                                      eSHOP_BUY_TYPE dwBuyType)
{
    const auto delivered = [=](const auto& reply) {
        // Balances are taken over for a repeated request too. The items are not, since they arrive
        // separately and would be added twice.
        takeBalances(*reply);
        // 2: a repeated request. The server then sends the goods as notifications.
        constexpr int32_t deliveredBefore = 2;
        if (reply->nReturnCode != deliveredBefore) {
            takeItems(*reply);
            const _TABLE_SHOP* const goods = tables().mTableShop.Find(dwShopID);
            // Purchases are counted only for goods with a limit. The count must change before
            // UpdateGoods() redraws the list.
            if (goods && goods->dwTimeLimitType != eLIMITTYPE::eLIMITTYPE_NONE) UpdateShopData(user(), dwShopID, 1);
            UpdateGoods();
            showBought(reply, dwShopID, dwBuyType, true);
        }
        actionResponse(reply->nReturnCode, dwShopID);
    };
    const auto refused = [=](int32_t code) { actionResponse(code, dwShopID); };
    InterWait::ShowPacket(true);
    // The packet takes the signature before the purchase info, the reverse of this function's
    // parameters. Both are strings, so the compiler would not notice a swap.
    packets().Send_ReqPlaystorePurchase(uncovering(delivered, refused), dwShopID, szSignature, szPurchaseInfo);
}

void InterShop::GetUIBuyResult(Callback<void(const Ref<UIBuyResult>&)> actionLoaded)
{
    const auto shop = window<InterShop>(NGType::Shop);
    // Without a shop window, `actionLoaded` is never called.
    if (!shop) return;
    // Hides this overlay first, because `actionLoaded` may show its own.
    const auto use = [shop, actionLoaded] {
        NGUIManager::instance()->AddFocusObject(shop->uiBuyResult->object());
        InterWait::Show(false);
        actionLoaded(shop->uiBuyResult);
    };
    if (shop->uiBuyResult) return use();
    InterWait::Show(true, 60);
    NGUIManager::instance()->LoadAsync<UIBuyResult>(shop->object(), "UI/ScriptPrefab/UIBuyResult.prefab",
                                                    [shop, use](const Ref<UIBuyResult>& loaded) {
                                                        // Must be stored before use(), which reads the panel
                                                        // from the window.
                                                        shop->uiBuyResult = loaded;
                                                        use();
                                                    });
}

// `invenItem` is the entry before the change and `newItem` the one after it. Serial 0 marks a slot
// that was empty. A stack that grows from 3 to 5 is announced as 2, and an unchanged count is not
// announced.
void InterShop::UpdateInven(int32_t index, const _ITEM_DATA& invenItem, const _ITEM_DATA& newItem)
{
    const bool isNew = invenItem.nSerial == 0;
    const bool isMore = invenItem.nSerial == newItem.nSerial && invenItem.nCount != newItem.nCount;
    if (isNew || isMore)
        InterItemAcquire::AddTextAcquire(newItem.nItemID, std::max(1, newItem.nCount - invenItem.nCount));
}

void InterShop::ShortInvenWarning()
{
    MessageOffer::Ask(TableHelper::GetString(612), [] { open(NGType::Inventory); });
}

// ---- Selling

void InterShop::OnSell(const Held<_ITEM_DATA>& itemData, Sold actionResult)
{
    const bool isThere = itemData && itemData->nSerial > 0;
    const _TABLE_ITEM* const row = isThere ? TableManager::instance()->mTableItem.Find(itemData->nItemID) : nullptr;
    if (!row) return actionResult(0);
    // An item that cannot be stacked needs no question about the quantity, so it goes straight to
    // the confirmation.
    if (row->dwMaxOverlapCount < 2)
        return OnSell(std::vector{itemData->nSerial}, std::vector{itemData->nCount}, actionResult);
    const auto chosen = [actionResult](int32_t serial, int32_t count) {
        // The last argument makes the confirmation name the chosen quantity rather than the number
        // of entries.
        OnSell(std::vector{serial}, std::vector{count}, actionResult, true);
    };
    const auto dialog = NGUIManager::instance()->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true);
    if (dialog) dialog->Open(InterSubQuestMsg02::Sell, itemData, chosen);
}

void InterShop::OnSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount, Sold actionResult,
                       bool bOverlap)
{
    if (listSerial.empty() || listCount.empty()) return;
    // For one stack of 30 potions the question contains 30. For three separate items it contains
    // 3.
    const std::string question = bOverlap ? StringMng::Format(TableHelper::GetString(97), listCount.front())
                                          : StringMng::Format(TableHelper::GetString(10), listSerial.size());
    // The lists are copied into the callback, because the answer comes after this function has
    // returned.
    MessageBox::Ask(question, [=] { Send_ReqItemSell(listSerial, listCount, actionResult); });
}

void InterShop::Send_ReqItemSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount,
                                 Sold actionResult)
{
    const auto sold = [actionResult](const auto& reply) {
        int32_t& gold = user().nPoint[+ePOINT::GOLD];
        // The reply holds the new total, so the proceeds must be computed before `gold` is
        // overwritten: 1500 after 1000 shows 500.
        MessageBox::Set(StringMng::Format(TableHelper::GetString(11), reply->nGold - gold));
        gold = reply->nGold;
        SubtractItemDatas(user(), reply->nSerial, reply->nCount);
        actionResult(reply->nReturnCode);
    };
    std::vector<int32_t> serials, counts;
    // The items may have changed while the question was open. Lost items are left out and counts
    // are cut to what remains: 10 requested with 4 left sells 4. `listCount` needs an entry for
    // each serial.
    for (size_t i = 0; i < listSerial.size(); ++i) {
        const auto item = GetItemData(user(), listSerial[i]);
        if (!item) continue; // used up meanwhile, for example a potion
        serials.push_back(listSerial[i]);
        counts.push_back(std::min(listCount[i], item->nCount));
    }
    // Nothing is left to sell, so no request is sent and the caller gets 0.
    if (serials.empty()) return actionResult(0);
    InterWait::ShowPacket(true);
    // If the server refuses, its code goes straight to `actionResult`.
    packets().Send_ReqItemSell(uncovering(sold, actionResult), serials, counts);
}

// ---- Prices

std::string InterShop::GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE priceType, uint32_t priceItemID)
{
    if (priceType == eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ITEM) {
        // The map is filled while UIShop::SetTable() builds the catalogue, so item icons are found
        // only after that.
        const auto icon = dicEventItemID.find(static_cast<int32_t>(priceItemID));
        return icon == dicEventItemID.end() ? "" : icon->second;
    }
    const Currency* const currency = findCurrency(priceType);
    return currency ? currency->picture : "";
}
