/*
 * Follows purchases for real money through their steps: payment in the store, check of the
 * receipt, delivery by the game server, and consumption in the store. Purchases that are not
 * consumed yet stay in a file of the simulated store, which the tests read to see how far a
 * purchase has come. Settings make the store fail, and scripted replies make the services fail.
 * The tests then compare the diamonds on the server with the number of payments, since a payment
 * must be delivered once and not again after a failure or restart.
 */
#include "features/shop/IAPManager.h"
#include "AtCounter.h"
#include "device/AppsFlyerSingleton.h"
#include "engine/Files.h"
#include "engine/Settings.h"
#include "engine/ui/Button.h"
#include "net/protocol/packets/Purchases.h"
#include "net/StartupServices.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "ui/InterMessage.h"

namespace
{
// Allows sales for real money for as long as the object lives.
struct OpenForMoney
{
    OpenForMoney() { server::LocalService::usuallySellsForMoney = true; }
    ~OpenForMoney() { server::LocalService::usuallySellsForMoney = false; }
};

// OpenForMoney has to stay the first base. Bases are constructed in this order and destroyed in
// reverse, so the switch is on before AtCounter sets up and until it is gone.
class IAPManagerTest : OpenForMoney, public AtCounter
{
protected:
    static constexpr int32_t jadeRing = 2301, diamonds = 7011, diamondsEach = 60;

    ~IAPManagerTest() override
    {
        // The settings outlive a test. One that stops early at a failed assertion would otherwise
        // leave the store broken for the next.
        for (const char* setting : {"StoreFailure", "StoreConsumeFailure"}) Settings::setInteger(setting, 0);
    }

    int64_t rings() const { return CountUsable(*GameData::Inst()->_UserData, jadeRing); }
    // Returns the store's file as plain text, or an empty list if there is no file yet.
    static std::string owned()
    {
        const auto file = App::dataPath() / "StorePurchases.json";
        return exists(file) ? readFile(file) : "[]";
    }
    // Returns the order ID from the receipt last sent for checking, or "none" before the first
    // check.
    std::string checkedOrder() const
    {
        const Json receipt = Json::parse(service.last("playstore")["receipt"].toText("{}"));
        return receipt["orderId"].toText("none");
    }
    // A plain text search, so it works with a product name, an order ID or a common prefix such as
    // "draw.".
    static bool isOwned(const std::string& product) { return owned().find(product) != std::string::npos; }
    // The character starts with 100,000 diamonds, and the count is taken from the server.
    int32_t bought() const { return player.point(ePOINT::CASH) - 100'000; }
    /// Gives the store time to reply from another thread.
    static void settle()
    {
        // Passes 4 seconds of game time in 20 steps, with a real pause of 5 ms after each. Game
        // time alone would not let the other thread run.
        for (int i = 0; i < 20; ++i) {
            run(0.2);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    /// Simulates a crash and restart of the client. The store then reports the open purchases again.
    static void restart()
    {
        Purchase::instance()->object()->destroy();
        IAPManager::Inst()->destroy();
        run(0.2);
        IAPManager::Inst()->StartIAP();
        settle();
    }
};
} // namespace

TEST_F(IAPManagerTest, DeliversBoxAndOffersNextOne)
{
    openAt(3, 6);
    EXPECT_FALSE(offerOf(wanderersBox));
    buy(beginnersBox);
    ASSERT_TRUE(waitFor([] { return bool(offerOf(wanderersBox)); }));
    EXPECT_FALSE(offerOf(beginnersBox));
    EXPECT_EQ(rings(), 1);
    // Delivery comes before consumption, so the purchase may stay in the store a little longer
    // than the box in the shop.
    ASSERT_TRUE(waitFor([] { return !isOwned("box.beginner"); }));
    EXPECT_EQ(service.last("firstpayment")["playerid"].toInt(), player.record.dwPlayerID);
}

/// After each listed failure, every payment is delivered exactly once, and the product can be bought again.
TEST_F(IAPManagerTest, DeliversOncePerPaymentAfterEachFailure)
{
    using Request = _PACKET_REQUEST_PLAYSTORE_PURCHASE;
    const struct
    {
        const char* what;
        std::function<void()> fails, worksAgain;
        bool isDelivered; // despite the failure
    } steps[] = {
        {"payment", [] { Settings::setInteger("StoreFailure", -1005); },
         [] { Settings::setInteger("StoreFailure", 0); }, false},
        {"check", [&] { service.script("playstore", server::drop()); }, [] {}, false},
        {"refusal", [&] { service.script<Request>(server::refuse(ErrorCode::ERROR_MAX_INVENTORY)); },
         [] { MessageBox::Clear(); }, false},
        {"no answer", [&] { service.script<Request>(server::silent()); }, [] { run(31); }, false},
        {"consumption", [] { Settings::setInteger("StoreConsumeFailure", 6); },
         [] { Settings::setInteger("StoreConsumeFailure", 0); }, true},
    };
    openAt(1, 13);
    int32_t paidFor = 0;
    for (const auto& step : steps) {
        SCOPED_TRACE(step.what);
        step.fails();
        buy(diamonds);
        settle();
        // Adds 1 only for the step that delivers in spite of its failure.
        paidFor += step.isDelivered;
        EXPECT_EQ(bought(), paidFor * diamondsEach);
        step.worksAgain();
        run(1);
        buy(diamonds);
        settle();
        // One more delivery is due in each step. After a failed check, refusal or missing answer,
        // this tap completes the open payment instead of adding another. After the failed
        // consumption it is a new purchase, so that step delivers 120 diamonds in all.
        EXPECT_EQ(bought(), ++paidFor * diamondsEach);
        EXPECT_EQ(user().nPoint[+ePOINT::CASH], player.point(ePOINT::CASH));
        EXPECT_FALSE(isOwned("diamond.60"));
    }
}

/// Given: the check of a payment fails, and the player switches to another character.
TEST_F(IAPManagerTest, DeliversOnlyToCharacterThatPaid)
{
    // Gao belongs to the same account as the paying character, so the store reports the open
    // purchase to both.
    server::Player& gao = service.addPlayer(player.account, "Gao", eCLASS::CLASS_2);
    gao.record.nTutorial.fill(1); // no tutorials
    const int32_t gaosDiamonds = gao.point(ePOINT::CASH);
    const std::string list = "InterCharacterSelect.viewselectchar.";
    const auto goOnWith = [&](const std::string& row) {
        returnToCharacters();
        ASSERT_TRUE(waitFor([&] { return static_cast<bool>(Pilot::find(list + "btnStart")); }));
        Pilot::press(list + "nodeCharLists" + row + ".button");
        run(1);
        Pilot::press(list + "btnStart");
        ASSERT_TRUE(waitFor([&] { return entities->_MyChar && SceneChanger::Inst()->loadingDone; }));
        settle();
    };
    // Leaves a payment that the store has taken but that was never delivered, because its check
    // got no reply.
    const auto payInVain = [&] {
        openAt(1, 13);
        service.script("playstore", server::drop());
        buy(diamonds);
        settle();
        ASSERT_TRUE(isOwned("diamond.60"));
        shop()->OnClose(false);
    };
    payInVain();
    goOnWith("1");
    ASSERT_EQ(user().szNickName.str(), "Gao");
    // Makes the store report the open purchase while Gao is playing. Gao must not receive it,
    // neither now nor by trying to buy the same product.
    restart();
    openAt(1, 13);
    buy(diamonds);
    settle();
    EXPECT_EQ(window<InterMessage>(NGType::Message)->labelMessage->text(),
              "Lin has paid for this already. Enter the game with Lin to get it.");
    EXPECT_EQ(gao.point(ePOINT::CASH), gaosDiamonds);
    shop()->OnClose(false);

    goOnWith("0");
    // Entering with the character that paid is enough for the delivery, without another tap in the
    // shop.
    ASSERT_TRUE(waitFor([] { return !isOwned("diamond.60"); }));
    EXPECT_EQ(bought(), diamondsEach);
    EXPECT_EQ(gao.point(ePOINT::CASH), gaosDiamonds);

    payInVain();
    // Scripted before the switch, so that the search for the paying character finds that it no
    // longer exists.
    service.script("loadotherplayer", server::refuse(ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER));
    goOnWith("1");
    ASSERT_TRUE(waitFor([] { return !isOwned("diamond.60"); }))
        << "without the paying character, the account's next one gets the goods";
    EXPECT_EQ(gao.point(ePOINT::CASH), gaosDiamonds + diamondsEach);
}

/// The shop is blocked while a new payment is checked. A second purchase during the retry of the first is delivered, too.
TEST_F(IAPManagerTest, DeliversSecondPurchaseDuringRetry)
{
    openAt(1, 13);
    service.lag = 2;
    service.script("playstore", server::drop());
    buy(diamonds);
    // The check has been sent, but its answer is still held back by the lag.
    ASSERT_TRUE(waitFor([&] { return isOwned(checkedOrder()); }));
    // Tapping a blocked button throws, which shows that the shop cannot be used at this moment.
    EXPECT_THROW(tap(offerOf(diamonds)->button), std::logic_error);
    run(40);
    // Takes up the open payment again. The tap half a second later is the second purchase, so 2 ×
    // 60 diamonds are due in the end.
    buy(diamonds);
    run(0.5);
    buy(diamonds);
    EXPECT_EQ(bought(), 0);
    ASSERT_TRUE(waitFor([&] { return bought() == 2 * diamondsEach && !isOwned("diamond.60"); }));
}

TEST_F(IAPManagerTest, DeliversAfterCrashAtEachStep)
{
    openAt(1, 13);
    // Keeps the steps far enough apart to restart between them.
    service.lag = 0.5;
    int32_t paidFor = 0, asked = 0;
    const auto requests = [&] { return service.count<_PACKET_REQUEST_PLAYSTORE_PURCHASE>(); };
    // The moments follow the course of a purchase: paid in the store, receipt sent for checking,
    // delivery requested, and goods received by the client. The second cannot match an earlier
    // round, because that order has already left the store.
    const std::function<bool()> moments[] = {
        [] { return isOwned("diamond.60"); },
        [&] { return isOwned(checkedOrder()); },
        [&] { return requests() > asked; },
        [&] { return user().nPoint[+ePOINT::CASH] > 100'000 + paidFor * diamondsEach; },
    };
    for (const auto& isTime : moments) {
        SCOPED_TRACE(&isTime - moments);
        // Taken before the purchase, as the third moment waits for the count to rise above it.
        asked = requests();
        buy(diamonds);
        ASSERT_TRUE(waitFor(isTime));
        restart();
        ++paidFor;
        // The restarted client has to finish the purchase by itself, without another tap.
        ASSERT_TRUE(waitFor([&] { return !isOwned("diamond.60"); }));
        EXPECT_EQ(bought(), paidFor * diamondsEach);
    }
}

TEST_F(IAPManagerTest, DeliversOnceWhenReplyIsLost)
{
    openAt(1, 13);
    service.lag = 0.5;
    buy(diamonds);
    // The server has booked the diamonds, while its reply is still held back by the lag. The
    // client must ask again after reconnecting, and the server must not book them twice.
    ASSERT_TRUE(waitFor([&] { return bought() > 0; }));
    service.dropConnections(); // before the reply arrives
    ASSERT_TRUE(waitFor([&] { return !isOwned("diamond.60"); }));
    EXPECT_EQ(bought(), diamondsEach);
    EXPECT_EQ(user().nPoint[+ePOINT::CASH], player.point(ePOINT::CASH));
}

TEST_F(IAPManagerTest, ShowsPaidDrawInOpenShop)
{
    openAt(4, 41);
    buy(dragonsHoard);
    ASSERT_TRUE(waitFor([] { return UIBuyResult::IsShown(); }));
    const auto result = shop()->uiBuyResult;
    run(1);
    tap(result->skipButton);
    // Skipping shows the whole draw at once, which is 11 items.
    EXPECT_EQ(result->showObjList.size(), 11);
    EXPECT_FALSE(result->btn2->object()->isActive()) << "the store sells only one at a time";
}

/// After a restart, the store reports all open purchases together.
TEST_F(IAPManagerTest, ShowsDrawResultsOneByOne)
{
    openAt(4, 41);
    for (const int32_t hoard : {dragonsHoard, turtlesHoard}) {
        // Both checks fail, so two paid draws are open at the restart.
        service.script("playstore", server::drop());
        buy(hoard);
        settle();
    }
    restart();
    for (int left = 2; left > 0; --left) {
        ASSERT_TRUE(waitFor([] { return UIBuyResult::IsShown(); }));
        run(10);
        // One request has been sent for the first result and two for the second. The next draw
        // must wait until the player closes the result on screen, even after 10 seconds.
        EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYSTORE_PURCHASE>(), 3 - left);
        tap(shop()->uiBuyResult->btn1);
    }
    settle();
    EXPECT_FALSE(isOwned("draw."));
}

/// Given: the player has paid, but the host stopped selling for real money before the goods were delivered.
TEST_F(IAPManagerTest, ReportsOpenPaymentAfterShopClosed)
{
    service.script("playstore", server::drop());
    openAt(1, 13);
    buy(diamonds);
    settle();
    ASSERT_TRUE(isOwned("diamond.60"));
    service.options.sellsForMoney = false;
    bool isKnown = false;
    // The client learns of the change only by asking for the services again, so the restart has to
    // wait for this answer.
    StartupServices::instance()->RequestServices([&](bool) { isKnown = true; });
    ASSERT_TRUE(waitFor([&] { return isKnown; }));
    // Restarts the client and returns whether it shows a message. The message is cleared, so that
    // the next start is judged by its own.
    const auto startTells = [] {
        restart();
        const bool tells = static_cast<bool>(MessageBox::top());
        MessageBox::Clear();
        run(0.5);
        return tells;
    };
    EXPECT_TRUE(startTells());
    // The player is told once. After that the payment is gone from the store, and nothing was
    // delivered for it.
    EXPECT_FALSE(startTells());
    EXPECT_FALSE(isOwned("diamond.60"));
    EXPECT_FALSE(startTells());
    EXPECT_EQ(bought(), 0);

    enterAgain();
    openAt(1, 12);
    for (const UIShop::ShopTypeData& type : UIShop::dicShopTypeData)
        for (const UIShop::ShopData& tab : type.dicSubTab) {
            // These tabs may be empty, unlike the others, which must still have something to sell
            // without the goods for real money.
            if (tab.listGoods.empty() || tab.filter == UIShop::SALEGROUP) continue;
            openAt(type.filter, tab.filter);
            EXPECT_FALSE(shop()->uiShop->labelNoHave->object()->isActive()) << tab.filter;
            for (const auto& row : shop()->uiShop->uiTableShopItem->object()->getAllBelow<ShopItem>())
                EXPECT_NE(row->tbl->dwPriceType, static_cast<uint32_t>(eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MONEY));
        }
    // The button next to the diamonds now has to explain why none can be bought.
    tap(shop()->uiTitlebar->GetCounter("RubyBind")->buttonAdd);
    EXPECT_TRUE(Pilot::text("MessagePopup.labelMessage").starts_with("Nothing is sold for real money here."));
}
