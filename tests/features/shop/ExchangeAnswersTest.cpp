/*
 * Tests the exchange through the replies of the service, without windows or a game client. Each
 * test starts a new service in its own folder, and three traders connect to it. Goods and gold
 * move through packets, while lists of offers and rankings are read through web requests. Offers
 * are numbered from 1 in the order in which they are accepted, and the tests use these numbers
 * directly. A reply code of 1 means success.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "net/protocol/packets/Auction.h"
#include "player/Dates.h"
#include "player/UserItems.h"
#include "server/features/shop/Exchange.h"

namespace server
{
namespace
{
constexpr int32_t bristles = 4001, ironSword = 1102, costume = 2901;

/// Fixture for tests of the exchange, a market on which players sell items to each other. The three players are Gao, Mei and
/// Feng.
class ExchangeAnswersTest : public testing::Test
{
protected:
    // Declared before the service, so it is destroyed after it and the service has its folder to
    // the end.
    const TemporaryFolder folder;
    std::unique_ptr<GameService> service = std::make_unique<GameService>(GameService::Options{.data = folder.path});
    // A connected player with short forms of the requests. `client` must stay before `player`,
    // because entering through it yields the reference. That reference points into the service, so
    // a trader must not outlive it.
    struct Trader
    {
        PlainClient client;
        Player& player;

        Trader(GameService& service, const std::string& name) : client(service), player(client.enter(name)) {}
        int32_t give(int32_t item, int32_t count = 1) { return player.give(item, count).nSerial; }
        int64_t has(int32_t item) const { return GetItemData_ItemCount(player.record, item); }
        int32_t gold() const { return player.record.nPoint[+ePOINT::GOLD]; }

        // ---- Requests that return the reply's code
        int32_t offer(int32_t serial, int32_t count, int32_t price)
        {
            // The price is for one item, not for the whole offer.
            return client
                .ask<_PACKET_RESPONSE_REGIST_AUCTION_ITEM>(
                    _PACKET_REQUEST_REGIST_AUCTION_ITEM{.nSerial = serial, .nCount = count, .nSellPrice = price})
                ->nReturnCode;
        }
        // `count` may be smaller than the offer; the rest stays on sale.
        int32_t buy(int32_t offer, int32_t count)
        {
            return client
                .ask<_PACKET_RESPONSE_BUY_AUCTION_ITEM>(
                    _PACKET_REQUEST_BUY_AUCTION_ITEM{.nAuctionID = offer, .nCount = count})
                ->nReturnCode;
        }
        int32_t cancel(int32_t offer)
        {
            return client
                .ask<_PACKET_RESPONSE_CANCLE_AUCTION_ITEM>(_PACKET_REQUEST_CANCLE_AUCTION_ITEM{.nAuctionID = offer})
                ->nReturnCode;
        }
        // Fetches the unsold items of an offer that has run out, together with any gold still
        // waiting.
        int32_t takeBack(int32_t offer)
        {
            return client
                .ask<_PACKET_RESPONSE_TAKE_AUCTION_ITEM>(_PACKET_REQUEST_TAKE_AUCTION_ITEM{.nAuctionID = offer})
                ->nReturnCode;
        }
        // Fetches the gold from sales since the last call. It fails if nothing has been sold in
        // between.
        int32_t takeMoney(int32_t offer)
        {
            return client
                .ask<_PACKET_RESPONSE_TAKE_AUCTION_MONEY>(_PACKET_REQUEST_TAKE_AUCTION_MONEY{.nAuctionID = offer})
                ->nReturnCode;
        }
        // Deletes a finished offer from the seller's list; it is refused while gold is waiting.
        int32_t remove(int32_t offer)
        {
            return client
                .ask<_PACKET_RESPONSE_DELETE_AUCTION_LOG>(_PACKET_REQUEST_DELETE_AUCTION_LOG{.nAuctionID = offer})
                ->nReturnCode;
        }
        /// Requests a list of offers. Returns "<id>:<items left>/<items sold>" for each offer, separated by spaces.
        std::string offers(const std::string& action, Json::Members body)
        {
            std::string all;
            const Json reply = client.web(action, std::move(body));
            for (const Json& entry : reply["data"]["auction"].items())
                all += (all.empty() ? "" : " ") + std::to_string(entry["auctionid"].toInt()) + ":" +
                       std::to_string(entry["sellcount"].toInt()) + "/" + std::to_string(entry["buycount"].toInt());
            return all;
        }
        // State 0 lists offers that are on sale or not yet settled, state 1 those that are
        // finished.
        std::string own(int32_t state)
        {
            return offers("auctionlog", {{"playerid", player.record.dwPlayerID}, {"auctionstate", state}});
        }
        // Takes the filters by value to append the row count. A test that needs another row count
        // calls offers() directly.
        std::string search(Json::Members what = {})
        {
            what.emplace_back("rowcount", 100);
            return offers("auction", std::move(what));
        }
    };
    Trader gao{*service, "Gao"}, mei{*service, "Mei"}, feng{*service, "Feng"};
};
} // namespace

TEST_F(ExchangeAnswersTest, SellsPartsOfAnOfferAndKeepsTheGoldForTheSeller)
{
    const int32_t serial = gao.give(bristles, 20);
    // Offered items leave the bag at once: 20 less 5 leaves 15.
    ASSERT_EQ(gao.offer(serial, 5, 30), 1);
    EXPECT_EQ(gao.has(bristles), 15);
    EXPECT_EQ(mei.buy(1, 4), 1);
    EXPECT_EQ(gao.takeMoney(1), 1) << "the gold for four items";
    EXPECT_EQ(gao.takeMoney(1), ErrorCode::ERROR_INVALID_TAKE_AUCTION_MONEY);
    // The 1000 gold from the start plus 4 × 30.
    EXPECT_EQ(gao.gold(), 1120);
    EXPECT_EQ(mei.search(), "1:1/4");

    // Feng and Mei both see the last item and buy it.
    EXPECT_EQ(feng.buy(1, 1), 1);
    // The offer is sold out by now, so the later buyer is refused and pays nothing.
    EXPECT_EQ(mei.buy(1, 1), ErrorCode::ERROR_INVALID_BUY_AUCTION_ITEM);
    EXPECT_EQ(mei.search(), "");
    EXPECT_EQ(gao.cancel(1), ErrorCode::ERROR_INVALID_CANCLE_AUCTION_ITEM);
    EXPECT_EQ(mei.takeMoney(1), ErrorCode::ERROR_INVALID_TAKE_AUCTION_MONEY) << "only the seller can take the gold";
    EXPECT_EQ(gao.remove(1), ErrorCode::ERROR_INVALID_CHANGE_AUCTION_LOG_DELETE);

    // The sold-out offer is gone from the search but stays in state 0 until the seller takes the
    // gold.
    EXPECT_EQ(gao.own(0), "1:0/5");
    EXPECT_EQ(gao.takeMoney(1), 1);
    EXPECT_EQ(gao.takeMoney(1), ErrorCode::ERROR_INVALID_TAKE_AUCTION_MONEY);
    // No fee is taken: Gao gains 5 × 30, Mei pays 4 × 30 and Feng pays 30.
    EXPECT_EQ((std::array{gao.gold(), mei.gold(), feng.gold()}), (std::array{1150, 880, 970}));
    EXPECT_EQ((std::array{gao.has(bristles), mei.has(bristles), feng.has(bristles)}),
              (std::array<int64_t, 3>{15, 4, 1}));
    EXPECT_EQ(gao.own(0) + "|" + gao.own(1), "|1:0/5");
    EXPECT_EQ(gao.remove(1), 1);
    EXPECT_EQ(gao.own(1), "");
}

TEST_F(ExchangeAnswersTest, KeepsTheLastHundredFinishedSales)
{
    const int32_t serial = gao.give(bristles, 200);
    ASSERT_EQ(gao.offer(serial, 1, 1), 1);
    constexpr int32_t last = 150, best = 30;
    // Offer 1 stays unsold, and offers 2 to 150 are sold and paid, which makes 149 finished sales.
    // Offer 2 has the best price and is among the oldest, so it drops out of the hundred that are
    // kept (51 to 150).
    for (int32_t id = 2; id <= last; ++id) {
        ASSERT_EQ(gao.offer(serial, 1, id == 2 ? best : 1), 1);
        ASSERT_EQ(mei.buy(id, 1), 1);
        ASSERT_EQ(gao.takeMoney(id), 1);
    }
    ASSERT_EQ(gao.offer(serial, 1, 1), 1);
    EXPECT_EQ(std::ranges::count(gao.own(1), ':'), 100);
    EXPECT_TRUE(gao.own(1).starts_with("150:0/1 149:"));
    EXPECT_EQ(gao.own(0), "151:1/0 1:1/0") << "unfinished sales are kept";

    // Reads the value from the first entry of the ranking.
    const auto ranked = [&](eRANKING_TYPE type, const char* value) {
        const Json reply =
            gao.client.web("playerranking", {{"playerid", gao.player.record.dwPlayerID}, {"type", +type}});
        return reply["data"]["ranking"][0][value].toInt();
    };
    EXPECT_EQ(gao.remove(last), 1);
    // All 149 sales count, although the list has dropped 49 of them and one was deleted by hand.
    // The best price likewise comes from the dropped offer 2.
    EXPECT_EQ(ranked(eRANKING_TYPE::eRANKING_TYPE_TRADECOUNT, "tradecount"), last - 1)
        << "rankings count deleted sales, too";
    EXPECT_EQ(ranked(eRANKING_TYPE::eRANKING_TYPE_MAXTRADEPRICE, "maxtradeprice"), best);
}

TEST_F(ExchangeAnswersTest, ReturnsUnsoldItemsAfterADayAndAfterARestart)
{
    const int32_t serial = gao.give(bristles, 20);
    gao.offer(serial, 5, 30);
    gao.offer(serial, 6, 30);
    mei.buy(2, 2);
    // Only the seller can cancel an offer.
    EXPECT_EQ(mei.cancel(1), ErrorCode::ERROR_INVALID_CANCLE_AUCTION_ITEM);
    EXPECT_EQ(gao.cancel(1), 1);
    EXPECT_EQ(gao.own(1), "") << "offers without a sale leave no entry";
    // Of 20 items, 5 and 6 were offered, and cancelling returned the 5.
    EXPECT_EQ(gao.has(bristles), 14);

    // The first service keeps running on its own folder, so the second one starts from a copy of
    // the saved data.
    service->save();
    const TemporaryFolder copy;
    std::filesystem::copy(folder.path, copy.path, std::filesystem::copy_options::recursive);
    GameService later({.data = copy.path});
    // One hour more than the day for which offers are on sale.
    later.setNow(later.now() + TimeSpan::hours(25));
    Trader seller(later, "Gao"), buyer(later, "Mei");
    EXPECT_EQ(buyer.search(), "");
    EXPECT_EQ(buyer.buy(2, 1), ErrorCode::ERROR_INVALID_BUY_AUCTION_ITEM);
    // Buyers no longer find the offer, but the seller still sees four unsold items and two sold
    // ones.
    EXPECT_EQ(seller.own(0), "2:4/2");
    const int32_t purse = seller.gold();
    EXPECT_EQ(seller.takeBack(2), 1);
    // 14 plus the four unsold items. The same request also pays 2 × 30 gold.
    EXPECT_EQ(seller.has(bristles), 18);
    EXPECT_EQ(seller.gold(), purse + 60) << "the gold for two items";
    EXPECT_EQ(seller.takeBack(2), ErrorCode::ERROR_INVALID_TAKE_AUCTION_ITEM);
    EXPECT_EQ(seller.offer(serial, 1, 1), 1);
    // Numbering continues after the restart, so the new offer is 3. Offer 2 is finished and has no
    // items left.
    EXPECT_EQ(seller.own(0) + "|" + seller.own(1), "3:1/0|2:0/2");
}

TEST_F(ExchangeAnswersTest, SoldItemKeepsItsAbilities)
{
    // A reference into Gao's record, so the abilities set next belong to the item that is offered.
    _ITEM_DATA& sword = gao.player.give(ironSword);
    sword.nRandomAbility = {21, 23};
    ASSERT_EQ(gao.offer(sword.nSerial, 1, 100), 1);
    const Json found = mei.client.web("auction", {{"rowcount", 1}});
    EXPECT_EQ(found["data"]["auction"][0]["random"][1].toInt(), 23);
    ASSERT_EQ(mei.buy(1, 1), 1);
    const auto bought = GetItemData_ItemID(mei.player.record, ironSword, 1);
    ASSERT_TRUE(bought);
    EXPECT_EQ(bought->nRandomAbility[1], 23);
    // The bought sword gets a new serial number from the buyer's own count.
    EXPECT_EQ(bought->nSerial, mei.player.record.nSerial);
}

TEST_F(ExchangeAnswersTest, RejectsInvalidOffersAndPurchases)
{
    constexpr int32_t invalid = ErrorCode::ERROR_INVALID_AUCTION_REGIST, priceTooHigh = -609;
    const int32_t serial = gao.give(bristles, 30);
    struct Case
    {
        int32_t serial, count, price, code;
    };
    // These references stay in use while further items are given, so give() must not move items
    // that are already in the record.
    _ITEM_DATA &raised = gao.player.give(ironSword), &polished = gao.player.give(ironSword);
    raised.nLevel = 2;
    polished.nPropertyLevel = 1;
    _ITEM_DATA& tassel = gao.player.give(6202); // the removed stone of a costume, valid for seven days
    SetDateTime(tassel.dtExpireTime, service->now());
    // The serial number of an item that the player is wearing.
    const int32_t worn = gao.player.record.DeckData[0].nEquipItem[0];
    // Three items at 800,000,000 make 2,400,000,000, which exceeds INT32_MAX (2,147,483,647)
    // although the price of one fits. The count of 31 is one more than Gao has, and serial 999
    // belongs to none of the items.
    for (const auto& [item, count, price, code] :
         {Case{serial, 0, 5, invalid}, Case{serial, -5, 5, invalid}, Case{serial, 5, 0, invalid},
          Case{serial, 5, -1, invalid}, Case{serial, 3, 800'000'000, priceTooHigh},
          Case{serial, 31, 5, ErrorCode::ERROR_NEED_ITEM}, Case{999, 1, 5, ErrorCode::ERROR_NEED_ITEM},
          Case{raised.nSerial, 1, 5, invalid}, Case{polished.nSerial, 1, 5, invalid},
          Case{tassel.nSerial, 1, 5, invalid}, Case{worn, 1, 5, invalid}, Case{gao.give(costume), 1, 5, invalid}})
        EXPECT_EQ(gao.offer(item, count, price), code) << item << " " << count << " " << price;
    // No refused offer has taken items from the bag.
    EXPECT_EQ(gao.has(bristles), 30);

    // Twenty offers at a time are allowed. The refused ones used no number, so offer 1 is the one
    // at 100 gold.
    for (int i = 0; i < 20; ++i) ASSERT_EQ(gao.offer(serial, 1, 100 + i), 1);
    EXPECT_EQ(gao.offer(serial, 1, 1), ErrorCode::ERROR_AUCTION_REGIST_FAIL);
    // The offer holds a single item, so 2 is too many.
    for (const int32_t count : {0, -1, 2}) EXPECT_EQ(mei.buy(1, count), ErrorCode::ERROR_INVALID_BUY_AUCTION_ITEM);
    mei.player.point(ePOINT::GOLD) = 99;
    EXPECT_EQ(mei.buy(1, 1), ErrorCode::ERROR_NEED_GOLD);
    // Exactly the price, so the full bag is the one remaining obstacle. The gold must still be 100
    // afterwards.
    mei.player.point(ePOINT::GOLD) = 100;
    while (EmptyInvenSlot(mei.player.record) != -1) mei.give(ironSword);
    EXPECT_EQ(mei.buy(1, 1), ErrorCode::ERROR_MAX_INVENTORY);
    EXPECT_EQ(mei.gold(), 100);
    EXPECT_EQ(feng.buy(1, 1), 1);
    // With 100 gold waiting, this balance would pass INT32_MAX by one. The refusal keeps the gold
    // waiting, and one coin less lets the balance end exactly at the maximum.
    gao.player.point(ePOINT::GOLD) = INT32_MAX - 99;
    EXPECT_EQ(gao.takeMoney(1), ErrorCode::ERROR_MAX_GOLD);
    gao.player.point(ePOINT::GOLD) = INT32_MAX - 100;
    EXPECT_EQ(gao.takeMoney(1), 1);
}

TEST_F(ExchangeAnswersTest, SearchFiltersAndSortsOffers)
{
    // The offers get the numbers 1 to 5 in this order, with the prices 30, 900, 800, 20 and 10.
    gao.offer(gao.give(bristles), 1, 30);
    gao.offer(gao.give(ironSword), 1, 900);
    gao.offer(gao.give(1202), 1, 800); // a sabre, for class 2
    gao.offer(gao.give(2301), 1, 20);  // a ring, for all classes
    mei.offer(mei.give(4005), 1, 10);  // of grade 2
    // Order 1 puts the cheapest offer first, order 2 the dearest. A filter value of 0 for the item
    // type matches all types.
    const auto find = [&](const char* name, int32_t value) { return feng.search({{name, value}, {"ordertype", 1}}); };
    EXPECT_EQ(find("itemtype", 0), "5:1/0 4:1/0 1:1/0 3:1/0 2:1/0") << "sorted by price";
    EXPECT_EQ(find("itemtype", +eITEMTYPE::ITEMTYPE_MATERIAL), "5:1/0 1:1/0");
    // The sword is left out because it is for another class, while the ring fits all of them.
    EXPECT_EQ(feng.search({{"itemtype", 1}, {"class", 2}, {"ordertype", 2}}), "3:1/0 4:1/0");
    EXPECT_EQ(find("grade", 2), "5:1/0 3:1/0 2:1/0");
    // The row count applies after sorting, so the two dearest offers remain, at 900 and 800.
    EXPECT_EQ(feng.offers("auction", {{"ordertype", 2}, {"rowcount", 2}}), "2:1/0 3:1/0");
}
} // namespace server
