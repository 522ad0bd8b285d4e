#include "features/shop/ExchangeItem.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/shop/InterExchange.h"
#include "net/protocol/packets/Auction.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

using AuctionData = ExchangeFilterData::AuctionData;

namespace
{
PART("UI/Parts/ExchangeItem.json", ExchangeItem)

Ref<InterExchange> exchange() { return NGUIManager::instance()->GetUI<InterExchange>(NGType::Exchange, false); }

std::string timeOf(const AuctionData& auction)
{
    constexpr uint32_t expired = 250;
    if (auction.sellcount == 0) return Localization::text("InterExchange.SoldOut");
    const std::string left = UICommon::GetStringTimeSpan(auction.expiretime - GameData::Inst()->GetServerDateTimeNow());
    return left.empty() ? TableHelper::GetString(expired) : left;
}

void tellOfPurchase(const AuctionData& auction, int32_t count)
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(auction.itemid);
    const std::string name = row ? row->ItemName() : "";
    InterMessage::Set(StringMng::Format(Localization::text("InterExchange.Bought"),
                                        count == 1 ? name : StringMng::Format("{0} × {1}", name, count),
                                        UICommon::GetDigitNumber(int64_t(auction.sellprice) * count)));
}

void buy(const Held<AuctionData>& auction, int32_t count)
{
    const auto bought = [auction, count](const auto& reply) {
        UpdateItemData(user(), reply->BuyItemData);
        auction->sellcount -= count;
        auction->buycount += count;
        CoroutineAgent::OnNextFrameRoutine([auction, count] {
            tellOfPurchase(*auction, count);
            if (const auto window = exchange()) window->uiExchangeBuy->UpdateAuctionData();
        });
    };
    packets().Send_ReqBuyAuctionItem(covered(bought), auction->auctionid, count);
}

/// Returns a reply handler for a request that ends one of the player's offers. On success, the handler calls `receive`, and
/// then removes the offer from the list.
template <class Receive> auto whenOver(int32_t auctionid, Receive receive)
{
    const auto accepted = [auctionid, receive](const auto& reply) {
        receive(*reply);
        CoroutineAgent::OnNextFrameRoutine([auctionid] {
            if (const auto window = exchange()) window->uiExchangeSell->RemoveAuctionData(auctionid);
        });
    };
    return covered(accepted);
}
} // namespace

void ExchangeItem::SetData(const Held<AuctionData>& newData)
{
    auctionData = newData;
    const AuctionData& auction = *auctionData;
    iconSlot->SetItemIcon(auction.itemid, auction.sellcount);
    labelPricePiece->setText(UICommon::GetDigitNumber(auction.sellprice));
    labelRemainQuantity->setText(UICommon::GetDigitNumber(auction.sellcount));
    labelSellQuantity->setText(UICommon::GetDigitNumber(auction.buycount));
    labelRemainTime->setText(timeOf(auction));
    UICommon::Show(buttonDone, auction.sellcount == 0);
    UICommon::Show(buttonCancel, auction.sellcount != 0);
    buttonBuy->setEnabled(auction.sellcount != 0);
}

void ExchangeItem::OnBuy()
{
    if (auctionData->sellcount < 1) return;
    const auto shown = std::make_shared<_ITEM_DATA>();
    Set(*shown, auctionData->itemid, auctionData->sellcount);
    NGUIManager::instance()
        ->GetUI<InterSubQuestMsg02>(NGType::SubQuestMsg02, true)
        ->Open(
            InterSubQuestMsg02::Exchange, shown,
            [auction = auctionData](int32_t, int32_t count) { buy(auction, count); }, auctionData->sellcount,
            auctionData->sellprice);
}

void ExchangeItem::TakeMoney(std::vector<int32_t> auctions)
{
    if (auctions.empty()) {
        if (const auto window = exchange()) window->uiExchangeSell->RefreshAuctionLog();
        return;
    }
    const int32_t next = auctions.back();
    auctions.pop_back();
    const auto takeOthers = [auctions](const auto&) { TakeMoney(auctions); };
    packets().Send_ReqTakeAuctionMoney(covered(takeOthers), next);
}

void ExchangeItem::OnSellDone()
{
    const int32_t id = auctionData->auctionid;
    packets().Send_ReqTakeAuctionMoney(whenOver(id, [](const auto&) {}), id);
}

void ExchangeItem::OnSellCancel()
{
    const int32_t id = auctionData->auctionid;
    if (auctionData->auctionstate == eAUCTION_STATE::eAUCTION_STATE_EXPIRE)
        packets().Send_ReqTakeAuctionItem(
            whenOver(id, [](const auto& reply) { UpdateItemData(user(), reply.TakeItemData); }), id);
    else
        packets().Send_ReqCancleAuctionItem(
            whenOver(id, [](const auto& reply) { UpdateItemData(user(), reply.CancleItemData); }), id);
}
