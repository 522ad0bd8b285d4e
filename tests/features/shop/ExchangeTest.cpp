/*
 * Plays trades in the exchange from both sides. The player works through the window with taps and
 * typed text, while Mei sends her requests as packets without any window. The checks then compare
 * what the lists show, what the client believes it owns and what the server has recorded. Scripted
 * replies, `service.lag` and a shifted clock bring about lost answers, late answers and expired
 * offers.
 */
#include "server/features/shop/Exchange.h"
#include "../../world/InZone.h"
#include "../growth/Typing.h"
#include "features/items/InterInventory.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/items/UIItemInfoNew.h"
#include "features/shop/InterExchange.h"
#include "net/protocol/packets/Auction.h"
#include "net/protocol/packets/System.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"

namespace
{
constexpr int32_t bristles = 4001, ironSword = 1102;

/// Fixture for the exchange (auction house), where the player and a second player, Mei, can trade.
class ExchangeTest : public WithMei
{
protected:
    Ref<InterExchange> exchange;

    ExchangeTest()
    {
        MessageBox::Inst();
        type({"/level 5"});
    }
    // Fetches the window anew on each call. The helpers that tap or read the window go through
    // `exchange`, so this has to run before them.
    void open()
    {
        Pilot::openWindow("Exchange");
        exchange = window<InterExchange>(NGType::Exchange);
        run(0.5);
    }
    void openTab(size_t tab) const { tap(exchange->toggleTab[tab]); }

    // ---- List items
    template <class Row> static std::vector<Ref<Row>> rows(const Ref<UIReuseContainer>& list)
    {
        std::vector<Ref<Row>> rows;
        for (const auto& row : list->object()->getAllBelow<Row>()) rows.push_back(row);
        return rows;
    }
    auto found() const { return rows<ExchangeItem>(exchange->uiExchangeBuy->uiReuseContainer); }
    auto offered() const { return rows<ExchangeItem>(exchange->uiExchangeSell->uiReuseContainer); }
    auto history() const { return rows<ExchangeItemLog>(exchange->uiExchangeHistory->uiReuseContainer); }
    /// Returns "name price left/sold" of each list item.
    static std::string textOf(const std::vector<Ref<ExchangeItem>>& rows)
    {
        std::string all;
        // For example "Boar Bristles 30 3/2" is an offer at 30 gold per piece with 3 pieces left
        // and 2 sold.
        for (const auto& row : rows)
            all += (all.empty() ? "" : ", ") + row->iconSlot->labelName->text() + " " + row->labelPricePiece->text() +
                   " " + row->labelRemainQuantity->text() + "/" + row->labelSellQuantity->text();
        return all;
    }
    void search() const { tap(button(exchange->uiExchangeBuy, "OnSearch")); }
    static Ref<Button> button(const Ref<Component>& part, const char* name)
    {
        return part->object()->find(name)->get<Button>();
    }
    static void buy(const Ref<ExchangeItem>& row) { tap(row->buttonBuy); }
    /// Selects `choice` in the search filter with the title `level`.
    void choose(const std::string& level, const std::string& choice) const
    {
        const auto& panel = exchange->uiExchangeBuy;
        for (const auto& filter : panel->uiTableConditionsFilter->object()->getAllBelow<ExchangeFilter>())
            if (filter->labelName->text() == level) tap(filter->button);
        // The selecter shows the choices of the filter tapped above, so its items can be read only
        // after that tap.
        const auto& selecter = panel->uiExchangeFilterSelecter;
        for (const auto& item : selecter->uiTable->object()->getAllBelow<ExchangeFilterItem>())
            if (item->labelName->text() == choice) tap(item->toggle);
        tap(button(selecter, "OnClose"));
    }
    /// Opens the dialog for price and quantity.
    void beginOffer(int32_t item) const
    {
        const auto& bag = exchange->uiExchangeSell->uiInventory;
        // Slots are found by serial number, so the item ID is first turned into the serial of a
        // stack the player holds. The item must therefore be in the bag.
        tap(bag->GetSlot(GetItemData_ItemID(user(), item, 1)->nSerial));
        tap(bag->uiItemInfo->buttons[0]);
    }
    // Puts up `count` pieces at `price` gold each. The price is passed as text because it goes
    // straight into the input field.
    void offer(int32_t item, int32_t count, const std::string& price) const
    {
        beginOffer(item);
        const auto& question = exchange->uiExchangeSell->uiExchangeSellRegister;
        question->inputSellPrice->setText(price);
        question->inputSellQuantity->setText(std::to_string(count));
        tap(question->buttonDone);
    }
    // own() and gold() read the client's copy of the record, not the server's, so a test can
    // compare the two.
    int64_t own(int32_t item) const { return GetItemData_ItemCount(user(), item); }
    int32_t gold() const { return user().nPoint[+ePOINT::GOLD]; }

    // ---- Mei
    int32_t meiOffers(int32_t item, int32_t count, int32_t price)
    {
        client.ask<_PACKET_RESPONSE_REGIST_AUCTION_ITEM>(_PACKET_REQUEST_REGIST_AUCTION_ITEM{
            .nSerial = mei.give(item, count).nSerial, .nCount = count, .nSellPrice = price});
        return server::Exchange::of(service).lastOffer;
    }
    // Returns the code from the reply, which is 1 when the purchase succeeds.
    int32_t meiBuys(int32_t offer, int32_t count)
    {
        return client
            .ask<_PACKET_RESPONSE_BUY_AUCTION_ITEM>(
                _PACKET_REQUEST_BUY_AUCTION_ITEM{.nAuctionID = offer, .nCount = count})
            ->nReturnCode;
    }
};
} // namespace

TEST_F(ExchangeTest, PaysForSalesAndReturnsUnsoldItems)
{
    player.give(bristles, 20);
    type({"/gold 1000"}); // reloads the record
    // Read after the command that sets the gold, since the later checks are relative to this
    // amount.
    const int32_t before = gold();
    open();
    openTab(1);
    // An equipped item must not be offered, so its slot is blocked.
    EXPECT_TRUE(exchange->uiExchangeSell->uiInventory->GetSlot(player.record.DeckData[0].nEquipItem[0])->IsBlock());
    offer(bristles, 5, "30");
    EXPECT_EQ(own(bristles), 15);
    EXPECT_EQ(textOf(offered()), "Boar Bristles 30 5/0");
    // Counts offers, not pieces: the five bristles are one offer of at most 20.
    EXPECT_EQ(exchange->uiExchangeSell->labelSellCount->text(), "1/20 ");
    offer(bristles, 4, "7");
    // Offer 1 is the one at 30 gold. Mei takes 2 of its 5 pieces, which leaves 3.
    ASSERT_EQ(meiBuys(1, 2), 1);

    // Sales show when the page is opened again.
    openTab(0);
    openTab(1);
    EXPECT_EQ(textOf(offered()), "Boar Bristles 7 4/0, Boar Bristles 30 3/2");
    const auto& takesAll = exchange->uiExchangeSell->btnReciveAll;
    tap(takesAll);
    run(1);
    // 2 pieces at 30 gold make 60. The offer itself stays in the list with its 3 unsold pieces,
    // and the button is disabled until something else is sold.
    EXPECT_EQ(gold(), before + 60) << "gold for the sold pieces";
    EXPECT_EQ(textOf(offered()), "Boar Bristles 7 4/0, Boar Bristles 30 3/2");
    EXPECT_FALSE(takesAll->isEnabled());
    ASSERT_EQ(meiBuys(1, 1), 1);
    // Nobody touches the page here, so it has to fetch the new sale by itself within this time.
    run(11);
    EXPECT_TRUE(takesAll->isEnabled()) << "updates while the page is open";
    // Buys the last 2 pieces while the page still shows the offer as open.
    ASSERT_EQ(meiBuys(1, 2), 1);
    tap(offered()[1]->buttonCancel); // refused: sold out meanwhile
    EXPECT_TRUE(MessageBox::top());
    MessageBox::Clear();
    run(0.5);
    EXPECT_EQ(textOf(offered()), "Boar Bristles 7 4/0, Boar Bristles 30 0/5");
    tap(takesAll);
    run(1);
    // 5 pieces at 30 gold make 150, of which 60 were paid out before. The offer is now sold out
    // and fully paid, so it leaves the list.
    EXPECT_EQ(gold(), before + 150);
    EXPECT_EQ(textOf(offered()), "Boar Bristles 7 4/0");

    service.script("auctionlog", server::drop());
    openTab(0);
    openTab(1);
    EXPECT_EQ(offered().size(), 1u) << "keeps the list without a reply";

    // The other offer expires after a day.
    service.setNow(service.now() + TimeSpan::hours(25));
    openTab(2);
    ASSERT_EQ(history().size(), 1u);
    // The history shows the total of 150 gold, not the price of one piece.
    EXPECT_EQ(history()[0]->labelName->text() + history()[0]->labelPrice->text(), "Boar Bristles150");
    openTab(1);
    tap(offered()[0]->buttonCancel);
    // The goods of an expired offer are fetched with a request of their own, not with the one that
    // cancels a running offer.
    EXPECT_EQ(service.count<_PACKET_REQUEST_TAKE_AUCTION_ITEM>(), 1);
    // Of the 20 bristles 5 were sold, and the 4 unsold ones are back.
    EXPECT_EQ(own(bristles), 15);
    EXPECT_TRUE(exchange->uiExchangeSell->labelNoHave->object()->isActive());
    openTab(2);
    tap(button(history()[0], "OnRemove"));
    EXPECT_EQ(history().size(), 0u);
}

TEST_F(ExchangeTest, TakenOfferIsNotRequestedAgain)
{
    player.give(bristles, 20);
    type({"/gold 1000"});
    open();
    openTab(1);
    offer(bristles, 5, "30");
    ASSERT_EQ(meiBuys(1, 5), 1);
    openTab(0);
    openTab(1);
    service.script("auctionlog", server::drop().again()); // the list stays as it is
    // The list cannot be loaded again, so the row has to go away because of the payout itself. If
    // it stayed, the player could ask for the same gold twice.
    tap(offered()[0]->buttonDone);
    EXPECT_EQ(offered().size(), 0u);
}

TEST_F(ExchangeTest, SendsOnlyValidPriceAndQuantity)
{
    player.give(bristles, 20);
    player.give(ironSword);
    type({"/gold 1000"});
    open();
    openTab(1);
    beginOffer(bristles);
    const auto& question = exchange->uiExchangeSell->uiExchangeSellRegister;
    const auto shown = [&] { return question->inputSellQuantity->text() + " for " + question->labelPrice->text(); };
    // The dialog starts with one piece at the default price of 10, and the label shows price times
    // quantity.
    EXPECT_EQ(shown(), "1 for 10");
    // The quantity is kept between 1 and the 20 pieces owned: 0 becomes 1, and 99 becomes 20,
    // which makes 200 gold.
    for (const auto& [typed, expected] : {std::pair("0", "1 for 10"), {"7", "7 for 70"}, {"99", "20 for 200"}}) {
        question->inputSellQuantity->setText(typed);
        EXPECT_EQ(shown(), expected) << typed;
    }
    // The middle of the slider stands for 10 pieces, and the plus button adds one.
    question->sliderQuantity->setValue(0.5f);
    tap(question->buttonPlus);
    EXPECT_EQ(shown(), "11 for 110");

    question->inputSellPrice->setText("");
    EXPECT_EQ(shown(), "11 for 110") << "default price";
    // An empty price field still shows a total with the default price, but must not send an offer
    // at a price that was never typed.
    tap(question->buttonDone);
    EXPECT_EQ(service.count<_PACKET_REQUEST_REGIST_AUCTION_ITEM>(), 0);
    question->inputSellPrice->setText("9999999999");
    // The price is cut to nine digits, and 11 × 999,999,999 is 10,999,999,989. That is more than
    // 32 bits hold, so the total needs a wider type.
    EXPECT_EQ(shown(), "11 for 10,999,999,989") << "digits are limited to those of the gold maximum";
    tap(question->buttonDone);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "The price is too high: nobody can carry so much gold.");
    EXPECT_EQ(own(bristles), 20);
    MessageBox::Clear();
    run(0.5);

    // With a single piece there is no quantity to choose, so the field is locked and the slider
    // hidden.
    beginOffer(ironSword);
    EXPECT_FALSE(question->inputSellQuantity->isEnabled());
    EXPECT_FALSE(question->sliderQuantity->object()->isActive());
    // The Back key closes the dialog and must leave the exchange behind it open.
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(question->object()->isActive());
    EXPECT_TRUE(exchange->IsActive());
}

TEST_F(ExchangeTest, FindsAndBuysItemsAtShownPrice)
{
    // The sword is there to be left out by the filter for materials.
    meiOffers(ironSword, 1, 90);
    const int32_t dear = meiOffers(bristles, 5, 30), cheap = meiOffers(bristles, 4, 20);
    type({"/gold 1000"});
    const int32_t before = gold();
    open();
    choose("Kind", "Materials");
    choose("First", "The dearest");
    search();
    EXPECT_EQ(textOf(found()), "Boar Bristles 30 5/0, Boar Bristles 20 4/0");

    // The purchase is fixed when the button is pressed, and does not depend on later input.
    service.lag = 2;
    buy(found()[0]);
    // The dialog starts at one piece, so one press on plus makes it 2, for 60 gold.
    Pilot::press("InterQuestMessage_02.btnPlus");
    Pilot::press("InterQuestMessage_02.btnSell");
    run(0.5);
    // Closes the window while the request is still under way. The goods and the message have to
    // arrive without it.
    exchange->OnClose(true);
    run(3);
    service.lag = 0;
    EXPECT_EQ(own(bristles), 2);
    EXPECT_EQ(gold(), before - 60);
    EXPECT_EQ(window<InterMessage>(NGType::Message)->labelMessage->text(), "Boar Bristles × 2 bought for 60 gold");
    open();
    EXPECT_EQ(textOf(found()), "Boar Bristles 30 3/2, Boar Bristles 20 4/0");

    buy(found()[0]);
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_TRUE(exchange->IsActive()) << "Back key closes only the purchase dialog";
    buy(found()[0]);
    // Takes the 3 pieces that are left, so the player now owns 5.
    Pilot::press("InterQuestMessage_02.btnMax");
    Pilot::press("InterQuestMessage_02.btnSell");
    run(0.5);
    EXPECT_EQ(textOf(found()), "Boar Bristles 30 0/5, Boar Bristles 20 4/0") << "sold-out offer stays in place";
    EXPECT_EQ(service.last<_PACKET_REQUEST_BUY_AUCTION_ITEM>()->nAuctionID, dear);
    // A tap on a sold-out offer must not open the purchase dialog.
    buy(found()[0]);
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::SubQuestMsg02));

    // Another player buys one piece in the meantime.
    PlainClient feng(service);
    feng.enter("Feng");
    const _PACKET_REQUEST_BUY_AUCTION_ITEM one{.nAuctionID = cheap, .nCount = 1};
    feng.ask<_PACKET_RESPONSE_BUY_AUCTION_ITEM>(one);
    // The list still shows 4 pieces, so the maximum asks for 4 although only 3 are left. The
    // server refuses, and the row then has to show the true number.
    buy(found()[1]);
    Pilot::press("InterQuestMessage_02.btnMax");
    Pilot::press("InterQuestMessage_02.btnSell");
    run(0.5);
    EXPECT_TRUE(MessageBox::top());
    EXPECT_EQ(found()[1]->labelRemainQuantity->text(), "3") << "remaining pieces";
    MessageBox::Clear();
    run(0.5);

    // The last piece also needs a confirmation that shows the price.
    buy(found()[1]);
    Pilot::press("InterQuestMessage_02.btnPlus");
    Pilot::press("InterQuestMessage_02.btnSell");
    run(0.5);
    // Feng's piece and the player's 2 make 3 sold, which leaves 1.
    ASSERT_EQ(textOf(found()), "Boar Bristles 30 0/5, Boar Bristles 20 1/3");
    buy(found()[1]);
    run(0.5);
    EXPECT_EQ(window<InterSubQuestMsg02>(NGType::SubQuestMsg02)->labelExchangeMoney->text(), "20");
    EXPECT_EQ(own(bristles), 7);
    // Feng takes the last piece while the player's confirmation is open. Confirming must then fail
    // and leave the player with 7 bristles.
    feng.ask<_PACKET_RESPONSE_BUY_AUCTION_ITEM>(one);
    Pilot::press("InterQuestMessage_02.btnSell");
    run(0.5);
    EXPECT_TRUE(MessageBox::top());
    EXPECT_EQ(own(bristles), 7);
    MessageBox::Clear();
    run(0.5);
    EXPECT_EQ(found()[1]->labelRemainTime->text(), "Sold out");
    EXPECT_FALSE(found()[1]->buttonBuy->isEnabled());

    service.script("auction", server::drop());
    search();
    EXPECT_TRUE(MessageBox::top()) << "no reply";
    // Without a reply the earlier results stay in the list.
    EXPECT_EQ(found().size(), 2u);
}

TEST_F(ExchangeTest, DropsResultsOfPreviousSearch)
{
    meiOffers(ironSword, 1, 90);
    meiOffers(bristles, 5, 30);
    open();
    choose("Kind", "Materials");
    // Long enough for the second search to start before the first one is answered.
    service.lag = 3;
    search();
    for (const size_t tab : {1, 0}) openTab(tab); // resets the filters
    search();
    run(1);
    // While a search runs, the list is empty.
    EXPECT_EQ(textOf(found()), "");
    // The second search has no filter, so it finds the sword as well. A late reply to the first
    // one, with materials only, must not take its place.
    EXPECT_TRUE(waitFor([&] { return textOf(found()) == "Boar Bristles 30 5/0, Iron Sword 90 1/0"; }, 10));
}

TEST_F(ExchangeTest, EchoStoneCanBeOfferedWhenSwitchedOff)
{
    constexpr int32_t greyStone = 8701;
    const int32_t serial = player.give(greyStone).nSerial;
    type({"/gold 1"});
    // Opens the exchange afresh for each check and closes it again, since the steps in between use
    // the inventory window.
    const auto canBeOffered = [&] {
        open();
        openTab(1);
        const bool can = !exchange->uiExchangeSell->uiInventory->GetSlot(serial)->IsBlock();
        exchange->OnClose(false);
        run(0.5);
        return can;
    };
    EXPECT_TRUE(canBeOffered());
    // The same taps switch the stone on in the first round and off in the second. It can be
    // offered only while it is off.
    for (const bool isOn : {true, false}) {
        Pilot::openWindow("Inventory");
        const auto& bag = window<InterInventory>(NGType::Inventory)->uiInventory;
        // The bag may still be empty right after the window opens, so this waits for the slot.
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(bag->GetSlot(serial)); }));
        tap(bag->GetSlot(serial));
        tap(bag->uiItemInfo->buttons[0]);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(1);
        window<InterInventory>(NGType::Inventory)->OnClose(false);
        run(0.5);
        EXPECT_EQ(canBeOffered(), !isOn);
    }
}

TEST_F(ExchangeTest, OfferedItemIsNotShownAsEquipped)
{
    meiOffers(ironSword, 1, 90);
    // Makes the player's equipped serial number equal to that of the offered sword. A check by
    // serial number alone would then take Mei's sword for the player's own.
    CurrentDeck(user()).nEquipItem[0] = server::Exchange::of(service).offers.back().item.nSerial;
    open();
    search();
    tap(found()[0]->iconSlot);
    const auto& info = exchange->uiExchangeBuy->uiItemInfo;
    ASSERT_TRUE(info->object()->isActive());
    // A label that was never made counts as hidden, so this is tested before the label is used.
    EXPECT_FALSE(info->iconSlot->labelCondition.isMade() && info->iconSlot->labelCondition->object()->isActive());
    EXPECT_TRUE(info->iconSlot->labelBetter.isMade()) << "compares with the equipped item";
}

TEST_F(ExchangeTest, TripleTapBuysOnePiece)
{
    // Three offers of one piece each, so that extra taps would have other goods to buy.
    for (const int32_t price : {20, 30, 40}) meiOffers(bristles, 1, price);
    type({"/gold 1000"});
    open();
    search();
    ASSERT_EQ(found().size(), 3u);
    tapThrice(found()[0]->buttonBuy);
    EXPECT_EQ(own(bristles), 0) << "asks for confirmation";
    // The dialog must send a single purchase, however often its button is tapped.
    tapThrice(window<InterSubQuestMsg02>(NGType::SubQuestMsg02)->btnSell);
    EXPECT_EQ(own(bristles), 1);
}

TEST_F(ExchangeTest, ReconnectNeitherLosesNorDuplicatesGoods)
{
    // Adds up the bristles and gold of both traders and of the exchange. Trading only moves them
    // between these places, so the sums must stay the same.
    const auto sum = [&] {
        int64_t pieces = 0, coins = 0;
        for (const server::Player* trader : {&player, &mei}) {
            pieces += GetItemData_ItemCount(trader->record, bristles);
            coins += trader->record.nPoint[+ePOINT::GOLD];
        }
        for (const server::Offer& offer : server::Exchange::of(service).offers) {
            pieces += offer.item.nCount;
            // Gold that buyers have paid and the seller has not yet collected. 5 pieces sold at 30
            // gold with none paid out count as 150. The cast keeps the product from overflowing 32
            // bits.
            if (offer.end == DateTime()) coins += int64_t(offer.price) * (offer.sold - offer.paid);
        }
        return std::pair(pieces, coins);
    };
    const auto plays = [] { return SocketMng::Inst()->behaviorState() == SocketMng::BehaviorState::GameProcess; };
    /// Runs `press` twice, and breaks the connection after each request: first the request is lost, then only the reply. Checks
    /// that this neither loses nor duplicates bristles or gold.
    const auto dropAt = [&]<class Request, class Reply>(const Request&, const Reply&, const auto& press) {
        for (const bool hasActed : {false, true}) {
            SCOPED_TRACE(std::string(typeName<Request>()) + (hasActed ? ": the reply is lost" : " is lost"));
            const auto before = sum();
            service.script<Request>(server::silent());
            press();
            const auto request = service.last<Request>();
            ASSERT_TRUE(request);
            Reply reply;
            // Runs the server's handler by hand: the trade takes place, but its reply is never
            // sent. In the first round this is skipped, as if the request had not arrived.
            if (hasActed) server::findAnswer(Request().nID)->run(player, request.get(), &reply);
            // Breaks the connection at the next heartbeat.
            service.script<_PACKET_REQUEST_HEARTBEAT>(server::drop());
            // Waits for the break before waiting for the return. Otherwise the second wait would
            // be over at once, with the old connection still in play.
            ASSERT_TRUE(waitFor([&] { return !plays(); }));
            ASSERT_TRUE(waitFor([&] { return plays() && hasArrived(); }));
            run(1);
            MessageBox::Clear();
            run(1);
            EXPECT_EQ(sum(), before);
            // After the reconnect the client must agree with the server, whether or not the lost
            // request took effect.
            EXPECT_EQ(own(bristles), GetItemData_ItemCount(player.record, bristles));
            EXPECT_EQ(gold(), player.point(ePOINT::GOLD));
            // Loads the player's offers again, because the next `press` may read them.
            openTab(0);
            openTab(1);
        }
    };
    player.give(bristles, 20);
    const int32_t hers = meiOffers(bristles, 9, 10);
    type({"/gold 1000"});
    open();
    search();
    ASSERT_EQ(found().size(), 1u);
    dropAt(_PACKET_REQUEST_BUY_AUCTION_ITEM(), _PACKET_RESPONSE_BUY_AUCTION_ITEM(), [&] {
        // dropAt leaves the tab with the player's own offers open, so each press goes back to the
        // search first.
        openTab(0);
        buy(found()[0]);
        Pilot::press("InterQuestMessage_02.btnSell");
        run(0.5);
    });
    // Two presses have sold one piece: the lost request bought nothing, and the one with the lost
    // reply bought exactly one.
    EXPECT_EQ(server::Exchange::of(service).offers[0].sold, 1) << hers;
    dropAt(_PACKET_REQUEST_REGIST_AUCTION_ITEM(), _PACKET_RESPONSE_REGIST_AUCTION_ITEM(),
           [&] { offer(bristles, 5, "30"); });
    ASSERT_EQ(offered().size(), 1u);
    // The offer survives the first round, where the request is lost, so the second round still
    // finds a row to cancel.
    dropAt(_PACKET_REQUEST_CANCLE_AUCTION_ITEM(), _PACKET_RESPONSE_CANCLE_AUCTION_ITEM(),
           [&] { tap(offered()[0]->buttonCancel); });
    EXPECT_EQ(offered().size(), 0u);
    offer(bristles, 5, "30");
    ASSERT_EQ(meiBuys(server::Exchange::of(service).lastOffer, 5), 1);
    openTab(0);
    openTab(1);
    dropAt(_PACKET_REQUEST_TAKE_AUCTION_MONEY(), _PACKET_RESPONSE_TAKE_AUCTION_MONEY(),
           [&] { tap(offered()[0]->buttonDone); });
    EXPECT_EQ(offered().size(), 0u);
    offer(bristles, 5, "30");
    service.setNow(service.now() + TimeSpan::hours(25));
    // Done before dropAt adds up the goods, so that gifts cannot change the sums during its check.
    for (server::Player* const each : {&player, &mei}) server::Quests(*each).renew(); // sends the gifts of the last day
    openTab(0);
    openTab(1);
    dropAt(_PACKET_REQUEST_TAKE_AUCTION_ITEM(), _PACKET_RESPONSE_TAKE_AUCTION_ITEM(),
           [&] { tap(offered()[0]->buttonCancel); });
    // In the first round the entry stays in the history, which gives the second round something to
    // remove.
    dropAt(_PACKET_REQUEST_DELETE_AUCTION_LOG(), _PACKET_RESPONSE_DELETE_AUCTION_LOG(), [&] {
        openTab(2);
        tap(button(history()[0], "OnRemove"));
    });
    openTab(2);
    EXPECT_EQ(history().size(), 0u);
}
