/*
 * Plays through the client's shop windows against a service in the same process, with taps and
 * answers to message boxes. State exists twice: `user()` is the client's copy and `player` the
 * service's character, so a test that sets a balance by hand has to change both. After each action
 * run() lets replies arrive and the windows redraw before anything is read. The last tests call
 * the client's own filters and checks directly with hand-made rows.
 */
#include "server/features/shop/Shop.h"
#include "../Playing.h"
#include "device/Purchase.h"
#include "features/shop/InterShop.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "net/StartupServices.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ShopRows.h"
#include "ui/BadgeItem.h"
#include "ui/InterMessage.h"
#include "ui/MessagePopup.h"

/// Fixture for the shop. The player has 1,000 gold.
class ShopTest : public Playing
{
protected:
    static constexpr int32_t smallTea = 10001, travelScroll = 36, whetstone = 4005;

    ShopTest()
    {
        MessageBox::Inst();
        UIShop::SetTable(); // as in each zone
        packets().AddBroadcastPck();
    }

    static Ref<UIShop> shop() { return window<InterShop>(NGType::Shop)->uiShop; }
    static Ref<UIShop> open(uint32_t type, uint32_t group)
    {
        InterShop::OnOpenTab(type, group);
        run(1);
        return shop();
    }
    /// Returns the ids of the goods on the current tab, in the order of the list.
    static std::vector<int32_t> goods()
    {
        std::vector<int32_t> ids;
        for (const auto& object : shop()->uiTableShopItem->items())
            ids.push_back(static_cast<int32_t>(object->get<ShopItem>()->tbl->dwShopID));
        return ids;
    }
    // Looks the row up anew on each call, so no test keeps one that the list has since replaced.
    // Throws for missing goods, which fails the test with the id instead of going on with an empty
    // reference.
    static Ref<ShopItem> row(int32_t id)
    {
        for (const auto& object : shop()->uiTableShopItem->items())
            if (const auto row = object->get<ShopItem>(); std::cmp_equal(row->tbl->dwShopID, id)) return row;
        throw std::runtime_error("This is not for sale: " + std::to_string(id));
    }
    /// Returns the names of the visible sub-tabs, each followed by a space.
    static std::string tabs()
    {
        std::string names;
        for (const auto& tab : shop()->uiTableTab->items()) names += tab->get<Toggle>()->label->text() + " ";
        return names;
    }
    static std::string question()
    {
        // An empty text stands for no open box, which lets tests check that a question is gone.
        const auto box = MessageBox::top();
        return box ? box->labelMessage->text() : "";
    }
    /// Answers the message box. With a single button, both answers press it.
    static void answer(bool yes)
    {
        const auto box = MessageBox::top();
        // Button 0 is the one of a box with a single button. Otherwise 1 means yes, or the first
        // price, and 2 means no, or the second price.
        tap(box->buttonDatas[box->messageData().state == MessageBox::BS_OK ? 0 : yes ? 1 : 2].button);
    }
    // Expects a confirmation box after the tap, and waits half a second for the reply.
    static void buy(int32_t id)
    {
        tap(row(id)->button);
        answer(true);
        run(0.5);
    }
    static int64_t has(int32_t item) { return GetItemData_ItemCount(user(), item); }
    static std::string toast() { return window<InterMessage>(NGType::Message)->labelMessage->text(); }
};

TEST_F(ShopTest, BuysPotionsAndLeadsToGoldWhenShort)
{
    open(2, 22);
    EXPECT_EQ(goods(), (std::vector{2101, 2102, 2103, 2104}));
    const int64_t before = has(smallTea);
    buy(2101);
    EXPECT_EQ(has(smallTea), before + 10);
    // Ten teas cost 100 of the 1,000 gold.
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], 900);
    EXPECT_EQ(toast(), "Thank you!");

    // Takes the gold from the service's character; the next line brings the client's copy to the
    // same 50. Were they to differ, the client's check and the service's answer would disagree.
    player.pay(ePOINT::GOLD, 850);
    user().nPoint[+ePOINT::GOLD] = 50;
    run(0.5);
    // The colour code marks a price that the player cannot pay.
    EXPECT_EQ(row(2101)->priceInfo[0]->label->text(), "[ff6060]100");
    tap(row(2101)->button);
    answer(true);
    EXPECT_EQ(question(), "You do not have enough gold. Get some?");
    // Counted after the client has turned the purchase down, to prove that accepting the offer of
    // gold opens another group and sends no purchase.
    const int sent = service.count<_PACKET_REQUEST_BUY_ITEM>();
    answer(true);
    run(1);
    EXPECT_EQ(shop()->shopGroup, 14u);
    EXPECT_EQ(service.count<_PACKET_REQUEST_BUY_ITEM>(), sent);

    // The shop also opens from a window that hides it.
    Pilot::openWindow("Inventory");
    EXPECT_FALSE(shop()->object()->isActive());
    open(2, 22);
    EXPECT_TRUE(shop()->object()->isActive());
    EXPECT_EQ(goods().size(), 4u);
    // Closing the shop brings back the window it was opened from.
    window<InterShop>(NGType::Shop)->OnClose(true);
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::Inventory));
}

/// For goods with two prices, the message box has a button for each price. Closing the box buys nothing.
TEST_F(ShopTest, OffersChoiceOfTwoPrices)
{
    open(6, 62);
    // Sets both copies, with enough for either price, so that the choice alone decides which
    // balance falls.
    player.point(ePOINT::MILEAGE) = user().nPoint[+ePOINT::MILEAGE] = 300;
    player.point(ePOINT::ARENAPOINT) = user().nPoint[+ePOINT::ARENAPOINT] = 100;
    constexpr int32_t coralRing = 2302;
    const auto ask = [] { tap(row(3622)->button); };
    ask();
    const auto& buttons = MessageBox::top()->buttonDatas;
    EXPECT_EQ(buttons[1].button->label->text(), "40 points");
    EXPECT_EQ(buttons[2].button->label->text(), "100 Arena Coin");
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_EQ(question(), "");
    ask();
    tap(MessageBox::top()->itemMark->getBelow<Button>());
    // Neither leaving with the Back key nor the tap on the item has sent a purchase.
    EXPECT_EQ(service.count<_PACKET_REQUEST_BUY_ITEM>(), 0);
    ask();
    answer(false); // the second price
    run(0.5);
    EXPECT_EQ(has(coralRing), 1);
    EXPECT_EQ(player.point(ePOINT::ARENAPOINT), 0);
    // The first price stays unpaid: the mileage is still 300.
    EXPECT_EQ(player.point(ePOINT::MILEAGE), 300);
    EXPECT_EQ(user().nPoint[+ePOINT::ARENAPOINT], 0) << "balance is updated";
}

TEST_F(ShopTest, LimitsPurchasesAndOffersFollowUp)
{
    open(2, 21);
    // Limit: two per day
    const int64_t before = has(travelScroll);
    buy(2111);
    EXPECT_EQ(row(2111)->labelLimit->text(), "Today 1 of 2");
    buy(2111);
    EXPECT_EQ(row(2111)->labelLimit->text(), "Today 2 of 2");
    EXPECT_FALSE(row(2111)->button->isEnabled());
    // Two purchases of five scrolls each.
    EXPECT_EQ(has(travelScroll), before + 10);
    // The client refuses by itself once the limit is reached, and explains it in a message box
    // that must be answered before the test goes on.
    EXPECT_FALSE(ShopItem::CheckBuyCondition(*row(2111)->tbl, 0));
    run(0.2);
    EXPECT_EQ(question(), "You have bought as many as you can.");
    answer(true);

    // Cooldown: one hour
    buy(2113);
    run(1);
    EXPECT_FALSE(row(2113)->button->isEnabled());
    // Matches 59:50 to 59:59, so a few seconds may pass between the purchase and this line.
    EXPECT_TRUE(row(2113)->labelButtonText->text().starts_with("Time left 59:5")) << row(2113)->labelButtonText->text();

    // Single purchase, which the next offer replaces
    EXPECT_EQ(goods(), (std::vector{2111, 2112, 2113, 2114}));
    buy(2114);
    // Tells the client which offer comes next; the list then shows 2115 in the place of 2114.
    player.send(_PACKET_SEND_NEXTSHOP_INFO{.nNextShopID = player.record.nNextShopID});
    run(1.5);
    EXPECT_EQ(goods(), (std::vector{2111, 2112, 2113, 2115}));

    Time::setUtcNow(Time::utcNow() + TimeSpan::days(1));
    // Lets the service start the new day, which resets the count of 2111 and ends the cooldown of
    // 2113.
    server::Shop(player).renew();
    run(1);
    EXPECT_EQ(row(2111)->labelLimit->text(), "Today 0 of 2");
    for (const int32_t id : {2111, 2113}) EXPECT_TRUE(row(id)->button->isEnabled());
}

TEST_F(ShopTest, FreeOffersReturnAfterCooldown)
{
    const auto news = [] { return shop()->baseNGUI->GetBadgeTabItem(1)->curData().size(); };
    open(6, 1);
    // Two gifts are free, yet the badge has one entry. It goes away after both are claimed and
    // returns when 3101 is free again.
    EXPECT_EQ(news(), 1u);
    for (const int32_t gift : {3101, 3102}) {
        EXPECT_EQ(row(gift)->labelButtonText->text(), "Free");
        buy(gift);
        run(1);
        EXPECT_FALSE(row(gift)->button->isEnabled());
        EXPECT_TRUE(row(gift)->labelButtonText->text().starts_with("Time left"));
    }
    EXPECT_EQ(has(22), 3);
    EXPECT_EQ(news(), 0u);
    Time::setUtcNow(Time::utcNow() + TimeSpan::hours(4));
    server::Shop(player).renew();
    run(1.5);
    EXPECT_EQ(row(3101)->labelButtonText->text(), "Free");
    EXPECT_EQ(news(), 1u);
}

/// The sale starts and ends while the shop is open. The discounted price decides whether the player can pay.
TEST_F(ShopTest, ShowsSaleTabDuringSale)
{
    open(6, 11);
    EXPECT_EQ(tabs(), "Draws Lucky shop Friendship Points Arena ");
    server::ShopBooks& books = server::ShopBooks::of(service);
    books.sale = {.nSaleID = 1, .nActive = 1, .m_SaleShop = {{{2104, 50}, {2302, 15}}}};
    // The sale is sent three seconds before it starts. After one second the tab must still be
    // missing, after five it must be there.
    SetDateTime(books.sale.dtStartTime, service.now() + TimeSpan::seconds(3));
    SetDateTime(books.sale.dtExpireTime, service.now() + TimeSpan::seconds(20));
    player.send(_PACKET_BROADCAST_SALE_SHOP{.SaleShopInfo = books.sale});
    run(1);
    EXPECT_EQ(tabs(), "Draws Lucky shop Friendship Points Arena ");
    run(4);
    EXPECT_EQ(tabs(), "Draws Lucky shop Sale Friendship Points Arena ");
    const auto isSaleMarked = [] {
        bool isMarked = false;
        // The callback receives the marked tabs one by one, so the results are combined.
        InterShop::CheckBadgeTab([&](int32_t tab) { isMarked |= tab == UIShop::SALEGROUP; });
        return isMarked;
    };
    EXPECT_TRUE(isSaleMarked());

    // Without rubies the second price of 2302 has to appear as too high.
    player.point(ePOINT::RUBY) = user().nPoint[+ePOINT::RUBY] = 0;
    shop()->ChangeTab(6, UIShop::SALEGROUP);
    run(0.2);
    EXPECT_FALSE(isSaleMarked()) << "the player has seen it";
    EXPECT_EQ(goods(), (std::vector{2104, 2302}));
    // Half of 300. The old price stays next to it, struck through.
    EXPECT_EQ(row(2104)->priceInfo[0]->label->text(), "150");
    EXPECT_EQ(row(2104)->priceInfo[0]->labelSale->text(), "[s]300");
    // Matches a price of 250 at 15 percent with the reduction rounded down: 250 - 37 = 213. Goods
    // with two prices use entries 1 and 2, those with one price use entry 0.
    EXPECT_EQ(row(2302)->priceInfo[1]->label->text(), "213");
    EXPECT_EQ(row(2302)->priceInfo[2]->label->text(), "[ff6060]5");
    // Enough for the reduced price but not for the full 300, so the purchase succeeds only if the
    // client checks the reduced one.
    player.point(ePOINT::GOLD) = user().nPoint[+ePOINT::GOLD] = 150;
    buy(2104);
    EXPECT_EQ(player.point(ePOINT::GOLD), 0);
    player.point(ePOINT::GOLD) = user().nPoint[+ePOINT::GOLD] = 1000;
    tap(row(2104)->button); // the confirmation stays open until the sale has ended
    EXPECT_TRUE(question().ends_with("\n150 Gold"));
    // More than 23 seconds have now passed since the sale was sent, and it ended after 20. The
    // confirmation is therefore answered too late and costs nothing.
    run(18);
    answer(true);
    run(0.5);
    EXPECT_EQ(question(), "This is no longer for sale.");
    answer(true);
    EXPECT_EQ(player.point(ePOINT::GOLD), 1000);
    // The Sale tab is gone, so the shop falls back to another group.
    EXPECT_EQ(shop()->shopGroup, 1u);
    EXPECT_EQ(tabs(), "Draws Lucky shop Friendship Points Arena ");
}

TEST_F(ShopTest, BuysAndRenewsLuckyOffers)
{
    player.point(ePOINT::RUBY) = user().nPoint[+ePOINT::RUBY] = 100;
    server::Shop(player).changeOffers();
    // Replaces one of the drawn offers with a known one. Its price of 990 leaves 10 of the 1,000
    // gold.
    player.record.LuckyShop.LuckyShopInfo[0] = {.nShopID = 3905, .nItemID = whetstone, .nCount = 5, .nPriceValue = 990};
    open(6, UIShop::LUCKYGROUP);
    ASSERT_EQ(goods().size(), 8u);
    buy(3905);
    EXPECT_EQ(has(whetstone), 5);
    EXPECT_EQ(player.point(ePOINT::GOLD), 10);
    EXPECT_TRUE(row(3905)->spriteSoldout->object()->isActive());
    EXPECT_FALSE(row(3905)->button->isEnabled());

    const auto before = goods();
    tap(shop()->goChangeLuckyShop->getBelow<Button>());
    answer(true);
    run(0.5);
    // The change of offers costs 5 rubies.
    EXPECT_EQ(player.point(ePOINT::RUBY), 95);
    // No offer from the old list may return right after the change.
    for (const int32_t id : goods()) EXPECT_EQ(std::ranges::find(before, id), before.end()) << id;
}

/// In seconds, this cooldown would overflow a 32-bit number and become 0.
TEST_F(ShopTest, ShowsVeryLongCooldownWithoutOverflow)
{
    auto* const change = TableManager::instance()->mTableShop.Find(Define::RESET_LUCKY_SHOP_ID);
    // The cooldown is in minutes: 2^30 * 60 seconds are 15 * 2^32, whose lower 32 bits are all 0.
    // The label would then be empty, as if no time were left.
    const_cast<_TABLE_SHOP*>(change)->dwFreeCooltime = 1 << 30;
    open(6, UIShop::LUCKYGROUP);
    EXPECT_NE(shop()->labelChangeLuckyShopTime->text(), "");
}

TEST_F(ShopTest, HandlesRepliesAfterShopClosed)
{
    open(2, 21);
    const int64_t before = has(travelScroll);
    // Delays replies by two seconds, so the tab is changed and the shop closed before the answer
    // arrives.
    service.lag = 2;
    tap(row(2111)->button);
    answer(true);
    shop()->ChangeTab(2, 22);
    window<InterShop>(NGType::Shop)->OnClose(false);
    run(3);
    EXPECT_EQ(has(travelScroll), before + 5);
    open(2, 21);
    // The client has counted the purchase although the reply found the shop closed.
    EXPECT_EQ(row(2111)->labelLimit->text(), "Today 1 of 2");

    // The result of a draw shows only in the open shop.
    player.point(ePOINT::RUBY) = user().nPoint[+ePOINT::RUBY] = 100;
    open(6, 1);
    tap(row(7101)->button);
    answer(true);
    // Shorter than the delay, so the draw is still under way when the shop closes.
    run(0.5);
    window<InterShop>(NGType::Shop)->OnClose(false);
    run(3);
    EXPECT_EQ(player.point(ePOINT::RUBY), 50);
    EXPECT_EQ(toast(), "Thank you!");
    // The late result must not bring the shop back.
    EXPECT_FALSE(window<InterShop>(NGType::Shop)->IsOpened());
}

TEST_F(ShopTest, ShowsGoodsByStoreClassAndVisibility)
{
    const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    ASSERT_TRUE(service);
    // A copy, so that the flag does not change the entry shared by other tests.
    Service picky = *service;
    picky.flag[+StartupFlag::STORE] = 1;
    Service open = *service;
    open.isStoreClosed = false; // as with an earlier service
    constexpr auto money = static_cast<uint32_t>(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MONEY);
    // With the store flag unset dwVisible decides, with the flag set dwOSType does. Without a
    // service nothing shows. Class 0 fits everyone, while another class than the 101 passed below
    // hides the goods. Goods for money depend on isStoreClosed.
    const struct
    {
        _TABLE_SHOP goods;
        const Service* service;
        bool shows;
    } cases[] = {
        {{.dwVisible = 1}, service, true},
        {{.dwVisible = 1}, nullptr, false},
        {{.dwOSType = 1}, service, false},
        {{.dwOSType = 1}, &picky, true},
        {{.dwVisible = 1}, &picky, false},
        {{.dwClass = 101, .dwVisible = 1}, service, true},
        {{.dwClass = 102, .dwVisible = 1}, service, false},
        {{.dwStoreType = 2, .dwVisible = 1}, service, true},
        {{.dwStoreType = 3, .dwVisible = 1}, service, false},
        {{.dwPriceType = money, .dwVisible = 1}, service, false},
        {{.dwPriceType = money, .dwVisible = 1}, &open, true},
    };
    for (const auto& [goods, store, shows] : cases)
        EXPECT_EQ(UIShop::ConditionShopItem(store, 101, goods), shows) << toJson(goods).text();
}

TEST_F(ShopTest, ChecksSpaceAndLimitsBeforePurchase)
{
    using enum eSHOP_BUY_TYPE;
    auto& points = user().nPoint;
    // Puts fillers into empty slots until `left` remain. It cannot free any, so the cases must be
    // sorted by falling room: 11, 10, 3, 0.
    const auto fillUntil = [](int32_t left) {
        for (int32_t i = 0; EmptyInvenSlotCount(user()) > left; ++i)
            if (user().ItemData[i].nSerial == 0)
                user().ItemData[i] = {.nSerial = 90000 + i, .nItemID = 2301, .nCount = 1};
    };
    // Places the diamonds 100 below the limit of 200,000,000: buying 100 reaches it exactly and is
    // allowed, 101 is refused. Rubies are already at the limit, so even one more is too many.
    points[+ePOINT::CASH] = 199'999'900;
    points[+ePOINT::RUBY] = 200'000'000;
    const std::string full = "Your bag is full. Open it?";
    const struct
    {
        _TABLE_SHOP goods;
        // Free slots at the time of the check. A sequence of draws needs 11, so 10 are refused.
        int32_t room;
        std::string refusal;
    } cases[] = {
        {{.dwBuyType = SHOP_BUY_TYPE_GACHA_SEQUENCE}, 11, ""},
        {{.dwBuyType = SHOP_BUY_TYPE_GACHA_SEQUENCE}, 10, full},
        {{.dwBuyType = SHOP_BUY_TYPE_CASH, .dwValueCount = 100}, 10, ""},
        {{.dwBuyType = SHOP_BUY_TYPE_CASH, .dwValueCount = 101}, 10, "You cannot have more diamonds."},
        {{.dwBuyType = SHOP_BUY_TYPE_RUBY, .dwValueCount = 1}, 10, "There is no more room in your bag."},
        {{.dwBuyType = SHOP_BUY_TYPE_PACKAGE, .dwpackageID = 7001}, 3, ""},
        {{.dwBuyType = SHOP_BUY_TYPE_PACKAGE, .dwpackageID = 7001}, 0, full},
        {{.dwBuyType = SHOP_BUY_TYPE_GACHA}, 0, full},
        {{.dwBuyType = SHOP_BUY_TYPE_ITEM, .dwBuyValue = 1102, .dwValueCount = 1}, 0, full},
        {{.dwBuyType = SHOP_BUY_TYPE_ITEM, .dwBuyValue = 10001, .dwValueCount = 10}, 0, ""}, // joins an existing stack
        {{.dwBuyType = SHOP_BUY_TYPE_ITEM, .dwBuyValue = 2, .dwValueCount = 500}, 0, ""},    // gold needs no space
        {{.dwBuyType = SHOP_BUY_TYPE_ITEM, .dwBuyValue = 24, .dwValueCount = 1}, 0, ""},     // nor does a board ticket
        {{.dwBuyType = SHOP_BUY_TYPE_ITEM, .dwBuyValue = 38, .dwValueCount = 1}, 0, full},   // an arena coin does
        {{.dwBuyType = SHOP_BUY_TYPE_GOLD}, 0, ""},
    };
    for (const auto& [goods, room, refusal] : cases) {
        fillUntil(room);
        // An empty refusal means that the check passes and that no message box appears.
        EXPECT_EQ(ShopItem::CheckBuyCondition(goods, 0), refusal.empty()) << toJson(goods).text();
        run(0.3);
        EXPECT_EQ(question(), refusal);
        // Closes the box, so that its text cannot be mistaken for the answer to the next case.
        if (!refusal.empty()) answer(false);
    }
}
