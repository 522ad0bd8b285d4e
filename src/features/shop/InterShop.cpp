#include "features/shop/InterShop.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "features/items/InterSubQuestMsg02.h"
#include "hud/InterItemAcquire.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"

void InterShop::OpenUnbuilt()
{
    NGUIManager::instance()->GetUI(NGType::Shop, true)->OnOpen();
    UNBUILT();
}

// ---- Buying

static void takePoints(const _PACKET_RESPONSE_BUY_ITEM& reply)
{
    auto& points = user().nPoint;
    points[+ePOINT::CASH] = reply.nCash;
    points[+ePOINT::RUBY] = reply.nRuby;
    points[+ePOINT::GOLD] = reply.nGold;
    points[+ePOINT::SOCIALPOINT] = reply.nSocialPoint;
    points[+ePOINT::MILEAGE] = reply.nMileage;
    user().nBuySlot = reply.nBuySlot;
    GetDateTime(user(), eDATETIME::DATETIME_SHOP_FREE_PREMIUM, reply.FreeCoolTimePremium);
    GetDateTime(user(), eDATETIME::DATETIME_SHOP_FREE_SOCIAL, reply.FreeCoolTimeSocial);
}

static void takeGoods(const _PACKET_RESPONSE_BUY_ITEM& reply, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage)
{
    if (const auto shop = NGUIManager::instance()->GetUI<InterShop>(NGType::Shop, true)) shop->CheckNewContent(false);
    UpdateItemData(user(), reply.ItemData, InterShop::UpdateInven);
    UpdateItemData(user(), reply.ItemDataBonus, InterShop::UpdateInven);
    UpdateItemData(user(), reply.ItemDataSequence, InterShop::UpdateInven);
    const bool isDrawn =
        dwBuyType == eSHOP_BUY_TYPE::SHOP_BUY_TYPE_GACHA || dwBuyType == eSHOP_BUY_TYPE::SHOP_BUY_TYPE_GACHA_SEQUENCE;
    if (isDrawn)
        InterShop::ShowBuyResult(reply, dwBuyType);
    else if (bBuyMessage)
        InterMessage::Set(TableHelper::GetString(615));
}

void InterShop::Send_ReqItemBuy(int32_t dwShopID, int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop,
                                Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage)
{
    const auto bought = [=](const auto& reply) {
        takePoints(*reply);
        CoroutineAgent::OnNextFrameRoutine([=] {
            takeGoods(*reply, dwBuyType, bBuyMessage);
            actionResponse(true, dwShopID, nCount);
        });
    };
    const auto refused = [=](int32_t) { actionResponse(false, dwShopID, nCount); };
    InterWait::ShowPacket(true);
    packets().Send_ReqItemBuy(uncovering(bought, refused), dwShopID, nCount, nPaymentSelect, nSaleShop);
}

void InterShop::UpdateInven(int32_t index, const _ITEM_DATA& invenItem, const _ITEM_DATA& newItem)
{
    const bool isNew = invenItem.nSerial == 0;
    const bool isMore = invenItem.nSerial == newItem.nSerial && invenItem.nCount != newItem.nCount;
    if (isNew || isMore)
        InterItemAcquire::AddTextAcquire(newItem.nItemID, std::max(1, newItem.nCount - invenItem.nCount));
}

void InterShop::ShortInvenWarning()
{
    const auto answered = [](bool yes) {
        const auto bag = yes ? NGUIManager::instance()->GetUI(NGType::Inventory, true) : nullptr;
        if (bag) bag->OnOpen();
    };
    MessageBox::Set(TableHelper::GetString(612), answered, 0, MessageBox::BS_OKCANCEL);
}

// ---- Selling

void InterShop::OnSell(const Held<_ITEM_DATA>& itemData, Sold actionResult)
{
    const bool isThere = itemData && itemData->nSerial > 0;
    const _TABLE_ITEM* const row = isThere ? TableManager::instance()->mTableItem.Find(itemData->nItemID) : nullptr;
    if (!row) return actionResult(0);
    if (row->dwMaxOverlapCount < 2)
        return OnSell(std::vector{itemData->nSerial}, std::vector{itemData->nCount}, actionResult);
    const auto chosen = [actionResult](int32_t serial, int32_t count) {
        OnSell(std::vector{serial}, std::vector{count}, actionResult, true);
    };
    const auto dialog = NGUIManager::instance()->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true);
    if (dialog) dialog->Open(InterSubQuestMsg02::Sell, itemData, chosen);
}

void InterShop::OnSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount, Sold actionResult,
                       bool bOverlap)
{
    if (listSerial.empty() || listCount.empty()) return;
    const std::string question = bOverlap ? StringMng::Format(TableHelper::GetString(97), listCount.front())
                                          : StringMng::Format(TableHelper::GetString(10), listSerial.size());
    const auto answered = [=](bool yes) {
        if (yes) Send_ReqItemSell(listSerial, listCount, actionResult);
    };
    MessageBox::Set(question, answered, 0, MessageBox::BS_OKCANCEL);
}

void InterShop::Send_ReqItemSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount,
                                 Sold actionResult)
{
    const auto sold = [actionResult](const auto& reply) {
        int32_t& gold = user().nPoint[+ePOINT::GOLD];
        MessageBox::Set(StringMng::Format(TableHelper::GetString(11), reply->nGold - gold));
        gold = reply->nGold;
        CoroutineAgent::OnNextFrameRoutine([reply, actionResult] {
            SubtractItemDatas(user(), reply->nSerial, reply->nCount);
            actionResult(reply->nReturnCode);
        });
    };
    InterWait::ShowPacket(true);
    packets().Send_ReqItemSell(uncovering(sold, actionResult), listSerial, listCount);
}

// ---- Prices

std::string InterShop::GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE priceType, uint32_t priceItemID)
{
    switch (priceType) {
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_GOLD: return "gold_1";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_RUBY: return "gem_1";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_DIAMOND: return "gem_2";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_SOCIAL_POINT: return "socialpoint";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MILEAGE: return "UI_shoppoint";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ITEM: UNBUILT(); // of priceItemID
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ARENA3VS3: return "pvp_icon";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MUNPA_GOLD: return "guildpoint";
    default: return "";
    }
}
