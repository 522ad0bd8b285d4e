/*
 * Sends requests of a plain client to a GameService in the same process and checks the replies,
 * the character's record and the packets that follow. Tests change rows of the shop table through
 * goods(), buy with buy() or deliver(), and use news() to move the clock and collect what the
 * service then broadcasts. Service, client and the pointer `gao` belong together: after a restart
 * all three have to be renewed, the client being destroyed before the service it refers to.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Purchases.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Purchases.h"
#include "player/UserItems.h"
#include "server/features/arena/Arenas.h"
#include "server/features/shop/Shop.h"
#include "tables/rows/ShopRows.h"

#include <set>

namespace server
{
namespace
{
/// Fixture with a character who has gold, rubies and diamonds, and with requests for the shop.
class ShopAnswersTest : public testing::Test
{
protected:
    static constexpr int32_t smallTea = 10001, beginnersBox = 7001, wanderersBox = 7002, weaponDraw = 7101,
                             elevenDraws = 7102, monthlySupplies = 7202, seasonPass = 4071;
    // Declared before the service and the client, so both are destroyed before the folders. `left`
    // receives a copy of the data when a test simulates a killed service.
    const TemporaryFolder folder, left;
    std::unique_ptr<GameService> service =
        std::make_unique<GameService>(GameService::Options{.data = folder.path, .sellsForMoney = true});
    std::unique_ptr<PlainClient> client = std::make_unique<PlainClient>(*service);
    // Points to a character held by the service, so it must be fetched again once the service is
    // replaced.
    Player* gao = &client->enter("Gao");

    ShopAnswersTest()
    {
        for (const ePOINT point : {ePOINT::GOLD, ePOINT::RUBY, ePOINT::CASH}) gao->point(point) = 10'000;
    }

    /// Returns the row `id` of the shop table, which the test can change.
    _TABLE_SHOP& goods(int32_t id)
    {
        const auto row = service->tables.mTableShop.Find(id);
        EXPECT_TRUE(row);
        // Casts away const to write into the very row the service reads, so the next purchase
        // already follows the change.
        return const_cast<_TABLE_SHOP&>(*row);
    }
    // `choice` selects the price to pay: 0 for the first, 1 for the second.
    auto buy(int32_t id, int32_t count = 1, int32_t choice = 0, bool isSale = false)
    {
        return client->ask<_PACKET_RESPONSE_BUY_ITEM>(
            _PACKET_REQUEST_BUY_ITEM{.nShopID = id, .nCount = count, .nPaymentSelect = choice, .nSaleShop = isSale});
    }
    auto deliver(int32_t id, const std::string& product, const std::string& order)
    {
        // The receipt names its own product, separate from the shop id of the request, so a test
        // can make the two disagree.
        const Json receipt = Json::object({{"orderId", order}, {"productId", product}});
        return client->ask<_PACKET_RESPONSE_PLAYSTORE_PURCHASE>(_PACKET_REQUEST_PLAYSTORE_PURCHASE{
            .nShopID = id, .szSignature = "desktop", .szPurchaseInfo = receipt.text()});
    }
    int64_t has(int32_t item) const { return CountUsable(gao->record, item); }
    template <class Packet> Held<Packet> news(double seconds = 2)
    {
        // Drops earlier packets, so the result reflects this step alone. A null result means that
        // no such packet arrived.
        client->received.clear();
        Time::setUtcNow(Time::utcNow() + TimeSpan::seconds(seconds));
        // Makes the next periodic update due at once, whatever time was planned for it.
        ShopBooks::of(*service).nextUpdate = 0;
        service->update();
        const auto all = client->all<Packet>();
        return all.empty() ? nullptr : all.back();
    }
};
} // namespace

TEST_F(ShopAnswersTest, ChargesEachKindOfPrice)
{
    _TABLE_SHOP& tea = goods(2101);
    // Both prices are 5 units, and the seven items of id 4001 pay for the second one.
    tea.fPriceValue = tea.fPriceValue2 = 5;
    tea.dwPriceItemID2 = 4001;
    gao->give(4001, 7);
    const struct
    {
        eSHOP_PRICE_TYPE type;
        ePOINT paidFrom;
    } prices[] = {
        {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_GOLD, ePOINT::GOLD},
        {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_RUBY, ePOINT::RUBY},
        {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_DIAMOND, ePOINT::CASH},
        {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_SOCIAL_POINT, ePOINT::SOCIALPOINT},
        {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MILEAGE, ePOINT::MILEAGE},
        {eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MUNPA_GOLD, ePOINT::MUNPAGOLD},
    };
    for (const auto& price : prices) {
        tea.dwPriceType = static_cast<uint32_t>(price.type);
        // A balance of 9 covers one purchase and leaves 4, too little for the next, so each
        // currency is tested for both success and refusal.
        gao->point(price.paidFrom) = 9;
        EXPECT_EQ(buy(2101)->nReturnCode, 1) << +price.type;
        EXPECT_EQ(gao->point(price.paidFrom), 4) << +price.type;
        EXPECT_LT(buy(2101)->nReturnCode, 0) << +price.type;
    }
    tea.dwPriceType2 = static_cast<uint32_t>(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ITEM);
    EXPECT_EQ(buy(2101, 1, 1)->nReturnCode, 1);
    EXPECT_EQ(client->all<_PACKET_SEND_INVENTORY_INFO>().size(), 1)
        << "the remaining items that were used as the price";
    // Seven items minus the price of 5 leave 2, which is why the same purchase fails right after
    // this.
    EXPECT_EQ(has(4001), 2);
    EXPECT_EQ(buy(2101, 1, 1)->nReturnCode, ErrorCode::ERROR_NEED_ITEM);
    tea.dwPriceType = static_cast<uint32_t>(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MONEY);
    EXPECT_LT(buy(2101)->nReturnCode, 1) << "products for money are delivered only after the store's confirmation";
    // Six purchases with currencies and one with items succeeded, at 10 teas each, on top of the
    // 20 held before. The refused ones added nothing.
    EXPECT_EQ(has(smallTea), 20 + 70);
}

TEST_F(ShopAnswersTest, DrawnItemsUseSeparateSlots)
{
    // Fixes the next two draws to the same item, so that merging them into one stack would be
    // noticed.
    ShopBooks::of(*service).draws = {smallTea, smallTea};
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(buy(weaponDraw)->ItemData.nCount, 1) << "drawn items are not added to a stack";
    while (EmptyInvenSlotCount(gao->record) > 10) gao->give(1102);
    // Ten free slots are one too few for eleven draws, and the request is refused as a whole.
    EXPECT_EQ(buy(elevenDraws)->nReturnCode, ErrorCode::ERROR_MAX_INVENTORY);
    // Two single draws at 50 rubies each were paid: 10,000 - 100 = 9,900.
    EXPECT_EQ(gao->point(ePOINT::RUBY), 9'900) << "a refused purchase costs nothing";
    // Removing one of the fillers frees the eleventh slot.
    gao->take(gao->item(GetItemData_ItemID(gao->record, 1102, 1)->nSerial));
    const auto drawn = buy(elevenDraws);
    EXPECT_TRUE(
        std::ranges::none_of(drawn->ItemDataSequence, [](const _ITEM_DATA& item) { return item.nItemID == 0; }));
    EXPECT_EQ(EmptyInvenSlotCount(gao->record), 0);
}

TEST_F(ShopAnswersTest, LimitsEndWithTheirPeriod)
{
    _TABLE_SHOP& tea = goods(2101);
    tea.dwTimeLimitType = eLIMITTYPE::eLIMITTYPE_DAY;
    tea.dwTimeLimit_Count = 2;
    // Three at once exceed the limit of two. The refusal uses up none of the allowance, so two can
    // still be bought next.
    EXPECT_EQ(buy(2101, 3)->nReturnCode, ErrorCode::ERROR_SHOP_LIMIT_OVER);
    EXPECT_EQ(buy(2101, 2)->nReturnCode, 1);
    EXPECT_EQ(buy(2101)->nReturnCode, ErrorCode::ERROR_SHOP_LIMIT_OVER);
    EXPECT_FALSE(news<_PACKET_BROADCAST_SHOP_UPDATE>()) << "the client counts its own purchases";
    // 86,400 seconds are a full day, so the daily period has certainly changed.
    const auto update = news<_PACKET_BROADCAST_SHOP_UPDATE>(86400);
    ASSERT_TRUE(update);
    // An id of 0 in the first entry means that no counted purchases remain.
    EXPECT_EQ(update->ShopData[0].nShopID, 0);
    EXPECT_EQ(buy(2101)->nReturnCode, 1);

    tea.dwTimeLimitType = eLIMITTYPE::eLIMITTYPE_MINUTE;
    // The purchase just made starts the cooldown of 10 minutes, hence the refusal now and the
    // success after 600 seconds.
    tea.dwFreeCooltime = 10;
    EXPECT_EQ(buy(2101)->nReturnCode, ErrorCode::ERROR_NEED_TIME);
    EXPECT_TRUE(news<_PACKET_BROADCAST_SHOP_UPDATE>(600));
    EXPECT_EQ(buy(2101)->nReturnCode, 1);

    _TABLE_SHOP& gift = goods(2102);
    gift.dwPriceType = static_cast<uint32_t>(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_FREE_PREMIUM);
    gift.dwFreeCooltime = 30;
    // A reply with a date tells the client when the gift becomes free again; a date of 0, as
    // checked below, means that it is free now.
    EXPECT_NE(buy(2102)->FreeCoolTimePremium.nDate, 0);
    EXPECT_EQ(buy(2102)->nReturnCode, ErrorCode::ERROR_NEED_TIME);
    EXPECT_FALSE(news<_PACKET_BROADCAST_DATETIME_UPDATE>());
    // 1,800 seconds match the cooldown of 30 minutes.
    const auto due = news<_PACKET_BROADCAST_DATETIME_UPDATE>(1800);
    ASSERT_TRUE(due);
    EXPECT_EQ(due->DateTime[+eDATETIME::DATETIME_SHOP_FREE_PREMIUM].nDate, 0);
    EXPECT_EQ(buy(2102)->nReturnCode, 1);
}

TEST_F(ShopAnswersTest, SellsSingleOffersAndSlotsInOrder)
{
    constexpr int32_t firstBag = 11001, secondBag = 11002, firstStorage = 13001, hourly = 2113, newcomers = 2114;
    for (const int32_t id : {firstBag, hourly, newcomers}) {
        // Single offers refuse a quantity of two outright, and the refusal does not prevent the
        // purchase of one that follows.
        EXPECT_EQ(buy(id, 2)->nReturnCode, ErrorCode::ERROR_CONDITION) << id;
        EXPECT_EQ(buy(id)->nReturnCode, 1) << id;
        EXPECT_NE(buy(id)->nReturnCode, 1) << id;
    }
    // The second bag can be bought because the loop above bought the first. Entry 0 of nBuySlot
    // belongs to the bag, entry 1 to the storage.
    EXPECT_EQ(buy(secondBag)->nBuySlot[0], 90);
    EXPECT_EQ(buy(firstStorage)->nBuySlot[1], 10);
    // Skips the second storage extension, which has to come before the third.
    EXPECT_EQ(buy(firstStorage + 2)->nReturnCode, ErrorCode::ERROR_CHANGED);
}

TEST_F(ShopAnswersTest, ReducesPricesDuringHourlySales)
{
    service->setNow(DateTime(2026, 12, 24, 12)); // in any time zone
    const auto sale = news<_PACKET_BROADCAST_SALE_SHOP>();
    ASSERT_TRUE(sale) << "sent after the login";
    // The same sale is not announced twice.
    EXPECT_FALSE(news<_PACKET_BROADCAST_SALE_SHOP>());
    const _SALE_SHOP_SALEDATA cheaper = sale->SaleShopInfo.m_SaleShop[0];
    const _TABLE_SHOP& row = goods(cheaper.nShopID);
    const auto price = static_cast<int32_t>(row.fPriceValue);
    // The announcement comes ahead of the start, so knowing the id is not enough to get the
    // reduced price.
    EXPECT_EQ(buy(cheaper.nShopID, 1, 0, true)->nReturnCode, ErrorCode::ERROR_INVALID_SHOP_ID)
        << "the sale has not started";
    news<_PACKET_BROADCAST_SALE_SHOP>(15 * 60);
    const auto before = gao->record.nPoint;
    EXPECT_EQ(buy(cheaper.nShopID, 1, 0, true)->nReturnCode, 1);
    int32_t paid = 0;
    // The row's currency varies with the sale, so the differences of all three balances are added
    // up; the two unused ones contribute 0.
    for (const ePOINT point : {ePOINT::GOLD, ePOINT::RUBY, ePOINT::CASH}) paid += before[+point] - gao->point(point);
    // Integer division rounds the reduction down: a price of 7 at 20 percent is reduced by 140 /
    // 100 = 1, and 6 are paid.
    EXPECT_EQ(paid, price - price * cheaper.nSaleValue / 100);
    const auto next = news<_PACKET_BROADCAST_SALE_SHOP>(30 * 60);
    ASSERT_TRUE(next);
    EXPECT_NE(next->SaleShopInfo.nSaleID, sale->SaleShopInfo.nSaleID);

    std::set<int32_t> reduced;
    for (int hour = 0; hour < 48; ++hour) {
        service->setNow(service->now() + TimeSpan::hours(1));
        const auto later = news<_PACKET_BROADCAST_SALE_SHOP>();
        ASSERT_TRUE(later);
        for (const auto& [id, percent] : later->SaleShopInfo.m_SaleShop) {
            if (id == 0) continue;
            // Below 100 the rounded reduction is 0. A price of 5 at 20 percent gives 100 and saves
            // 1, while 4 at 20 percent gives 80 and saves nothing.
            EXPECT_GE(static_cast<int32_t>(goods(id).fPriceValue) * percent, 100) << id << " would have no reduction";
            if (goods(id).dwPriceType2 != 0) {
                EXPECT_GE(static_cast<int32_t>(goods(id).fPriceValue2) * percent, 100) << id << ", second price";
            }
            reduced.insert(id);
        }
    }
    // Over two days the sales have to vary, not repeat a few goods.
    EXPECT_GT(reduced.size(), 10u);
}

TEST_F(ShopAnswersTest, LuckyOffersChangeEachHour)
{
    // Starts at half past, so 29 minutes stay within the hour and one more minute reaches 13:00,
    // when the offers change.
    service->setNow(DateTime(2026, 12, 24, 12, 30));
    const auto offers = [&] {
        return client->ask<_PACKET_RESPONSE_LUCKY_SHOP_LIST>(_PACKET_REQUEST_LUCKY_SHOP_LIST())->LuckyShopInfo;
    };
    const auto idsOf = [](const auto& all) {
        std::set<int32_t> ids;
        // Entries with id 0 may repeat; for other ids `insert` reports a duplicate.
        for (const _LUCKY_SHOP_INFO& offer : all)
            EXPECT_TRUE(offer.nShopID == 0 || ids.insert(offer.nShopID).second) << "offered twice";
        return ids;
    };
    const auto first = offers();
    EXPECT_EQ(idsOf(first).size(), 8);
    EXPECT_FALSE(news<_PACKET_SEND_LUCKY_SHOP_LIST>(29 * 60));
    const auto next = news<_PACKET_SEND_LUCKY_SHOP_LIST>(60);
    ASSERT_TRUE(next);
    EXPECT_NE(idsOf(next->LuckyShopInfo), idsOf(first));

    const _LUCKY_SHOP_INFO offer = next->LuckyShopInfo[0];
    const _PACKET_REQUEST_BUY_LUCKY_SHOP_ITEM buyOffer{.nShopID = offer.nShopID};
    const int64_t before = has(offer.nItemID);
    EXPECT_EQ(client->ask<_PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM>(buyOffer)->nReturnCode, 1);
    EXPECT_EQ(has(offer.nItemID), before + offer.nCount);
    // An offer can be bought once. The list then keeps its entry with a count of 0, which the
    // reset replaces.
    EXPECT_EQ(client->ask<_PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM>(buyOffer)->nReturnCode,
              ErrorCode::ERROR_INVALID_LUCKY_SHOP);
    EXPECT_EQ(offers()[0].nCount, 0);
    client->ask<_PACKET_RESPONSE_RESET_LUCKY_SHOP_ITEM>(_PACKET_REQUEST_RESET_LUCKY_SHOP_ITEM());
    EXPECT_NE(offers()[0].nCount, 0);
}

TEST_F(ShopAnswersTest, DeliversPackagesByMailAndSellsOneSeasonPass)
{
    const size_t mails = gao->mails.size();
    EXPECT_EQ(buy(monthlySupplies)->nReturnCode, 1);
    EXPECT_EQ(gao->mails.size(), mails + 2);
    EXPECT_EQ(buy(monthlySupplies)->nReturnCode, ErrorCode::ERROR_SHOP_LIMIT_OVER);
    EXPECT_EQ(buy(seasonPass)->nReturnCode, 1);
    EXPECT_EQ(client->all<_PACKET_SEND_SEASON_PASS_INFO>().size(), 1);
    EXPECT_LT(buy(seasonPass)->nReturnCode, 1);
    // One payment of 2 and one of 30 diamonds: the two refused repetitions cost nothing.
    EXPECT_EQ(gao->point(ePOINT::CASH), 10'000 - 2 - 30);
    EXPECT_EQ(gao->point(ePOINT::MILEAGE), 2 + 30) << "purchases with diamonds return as much mileage";
}

TEST_F(ShopAnswersTest, EffectOfAPackageExtendsTheRunningOne)
{
    constexpr int32_t fightersPackage = 7201, broth = 5202;
    const auto minutesLeft = [&] {
        const auto& auras = gao->record.AuraData;
        const auto aura = std::ranges::find(auras, 12, &_AURA_DATA::nAuraID);
        // Without the effect the result is 0. Rounding to whole minutes absorbs the moments that
        // pass between the requests.
        return aura == auras.end() ? 0
                                   : std::lround((GetDateTime(aura->DateTime) - service->now()).totalSeconds() / 60);
    };
    for (int bowl = 0; bowl < 2; ++bowl)
        client->ask<_PACKET_RESPONSE_ITEM_USE>(
            _PACKET_REQUEST_ITEM_USE{.nItemSerial = gao->give(broth).nSerial, .nCount = 1});
    EXPECT_EQ(minutesLeft(), 60);
    EXPECT_EQ(buy(fightersPackage)->nReturnCode, 1);
    // The package adds 30 minutes to the 60 that two bowls have left.
    EXPECT_EQ(minutesLeft(), 90);
}

TEST_F(ShopAnswersTest, DeliversPaidOrdersOnce)
{
    // This refusal must not use up order A, which is delivered further down.
    EXPECT_LT(deliver(beginnersBox, "diamond.60", "A")->nReturnCode, 0) << "the receipt is for another product";
    EXPECT_EQ(deliver(wanderersBox, "box.wanderer", "B")->nReturnCode, 1)
        << "paid orders are delivered even if the shop does not offer them now";
    // Shrinks the bag so that the contents do not fit. Order A has to stay open until there is
    // room.
    gao->record.nBuySlot[0] = 2;
    EXPECT_EQ(deliver(beginnersBox, "box.beginner", "A")->nReturnCode, ErrorCode::ERROR_MAX_INVENTORY);
    gao->record.nBuySlot[0] = 80;

    const int32_t rubies = gao->point(ePOINT::RUBY);
    const auto delivered = deliver(beginnersBox, "box.beginner", "A");
    EXPECT_EQ(delivered->nReturnCode, 1);
    EXPECT_EQ(delivered->nRuby, rubies + 200);
    EXPECT_EQ(client->all<_PACKET_SEND_NEXTSHOP_INFO>().size(), 1);

    // The service is killed, and another character of the account repeats the request.
    std::filesystem::copy(folder.path, left.path, std::filesystem::copy_options::recursive);
    client.reset();
    // Reads the copy taken while the old service was still running, so nothing the old one writes
    // on shutdown can help. The delivery must already have been on disk.
    service = std::make_unique<GameService>(GameService::Options{.data = left.path, .sellsForMoney = true});
    client = std::make_unique<PlainClient>(*service);
    gao = service->player("Gao");
    EXPECT_EQ(gao->point(ePOINT::RUBY), rubies + 200);
    Player& mei = client->enter("Mei");
    const auto again = deliver(beginnersBox, "box.beginner", "A");
    // Code 2 reports an order that is already finished, so the client stops repeating it. Nothing
    // is delivered again, and the balances are those of the character who asks.
    EXPECT_EQ(again->nReturnCode, 2);
    EXPECT_EQ(again->nGold, mei.point(ePOINT::GOLD));
    EXPECT_EQ(client->all<_PACKET_SEND_INVENTORY_INFO>().size(), 1);
    EXPECT_EQ(client->all<_PACKET_BROADCAST_SHOP_UPDATE>().size(), 1);
}

/// Clients repeat an order until the service reports it as finished.
TEST_F(ShopAnswersTest, ClosedShopRefusesAnOrderForGood)
{
    const int32_t diamonds = gao->point(ePOINT::CASH);
    service->options.sellsForMoney = false;
    EXPECT_EQ(deliver(7011, "diamond.60", "A")->nReturnCode, ErrorCode::ERROR_STORE_CLOSED);
    service->options.sellsForMoney = true;
    // The refusal has closed order A for good: reopening the shop does not deliver it, while the
    // new order B goes through.
    EXPECT_EQ(deliver(7011, "diamond.60", "A")->nReturnCode, 2);
    EXPECT_EQ(gao->point(ePOINT::CASH), diamonds);
    EXPECT_EQ(deliver(7011, "diamond.60", "B")->nReturnCode, 1);
    EXPECT_EQ(gao->point(ePOINT::CASH), diamonds + 60);
}

TEST_F(ShopAnswersTest, GiftCanBeClaimedOnceDespiteARestart)
{
    constexpr int32_t gift = 3101;
    EXPECT_EQ(buy(gift)->nReturnCode, 1);
    client.reset();
    // Unlike the test with the killed service, both services use the same folder, so the first has
    // to be gone before the second starts.
    service.reset();
    service = std::make_unique<GameService>(GameService::Options{.data = folder.path, .sellsForMoney = true});
    client = std::make_unique<PlainClient>(*service);
    gao = &client->enter("Gao");
    Time::advance(2);
    EXPECT_NE(buy(gift)->nReturnCode, 1);
}

TEST_F(ShopAnswersTest, ArenaShopChecksTheLeague)
{
    constexpr int32_t whetstones = 3111, tooth = 3112, customer = 11002;
    const auto buyThere = [&](int32_t id) {
        return client->ask<_PACKET_RESPONSE_BUY_ARENA_ITEM>(_PACKET_REQUEST_BUY_ARENA_ITEM{.nShopID = id, .nCount = 1})
            ->nReturnCode;
    };
    // The quest's counter shows which purchases the service counts: the refused one leaves it at
    // 0, the successful one raises it to 1.
    const auto task = std::ranges::find(gao->record.QuestData, customer, &_QUEST_DATA::nQuestID);
    ASSERT_NE(task, gao->record.QuestData.end());
    gao->point(ePOINT::ARENAPOINT) = 1000;
    goods(tooth).dwLimitLeagueArena2 = 2;
    EXPECT_EQ(buyThere(tooth), ErrorCode::ERROR_CONDITION);
    EXPECT_EQ(task->nCount[0], 0);
    EXPECT_EQ(buyThere(whetstones), 1);
    EXPECT_EQ(task->nCount[0], 1);
    // The limit in dwLimitLeagueArena2 is compared with the league of the 3 vs 3 arena; reaching
    // league 2 meets it.
    arenaRecord(*gao, eZONETYPE::ZONETYPE_ARENA_3VS3).nLeague = 2;
    EXPECT_EQ(buyThere(tooth), 1);
}
} // namespace server
