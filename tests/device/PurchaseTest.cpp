/*
 * Checks buying and consuming products, mostly with the simulated store of the desktop and once
 * with a simulated Java class. The listeners add marks to `said` in the order of their calls, so
 * one comparison covers which callbacks came and in what order. A purchase remains open until it
 * is consumed, and is reported again at the next setup, which start() brings about like a restart
 * of the game. Tests read `said` directly where a callback must not have come yet, and otherwise
 * wait with heard().
 */
#include "device/Purchase.h"
#include "../tables/MadeTables.h"
#include "device/Java.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "engine/Settings.h"
#include "Pilot.h"
#include "tables/rows/ShopRows.h"

namespace
{
class PurchaseTest : public MadeTables
{
protected:
    std::string said;
    std::string receipt;

    PurchaseTest() { App::setDataPath(folder.path / "data"); }

    Purchase::PurchaseComplitedListener paid(const std::string& name)
    {
        return [this, name](const Purchase::ProductReceipt& got) {
            said += name + got.id + ' ';
            // Kept for consumed(), which looks for the order number in it. A purchase must
            // therefore have been reported before one is consumed.
            receipt = got.original;
        };
    }
    Purchase::ComplitedFailureListener failed(const std::string& name)
    {
        return [this, name](int code, const std::string&) { said += name + std::to_string(code) + ' '; };
    }
    Purchase::ConsumeComplitedListener consumed()
    {
        return [this](const std::string& id, const std::string& order) {
            said += "consumed " + id + (receipt.find(order) == receipt.npos ? " of another order " : " ");
        };
    }

    /// Destroys any existing Purchase object. Then creates and sets up a new one.
    void start()
    {
        // The object is gone only after the next frame. Without that frame, instance() could still
        // return the old one.
        if (const auto before = Purchase::Get()) before->object()->destroy();
        Frame::run();
        Purchase::instance()->Setup(
            {{"ruby.100", "ruby.500"}}, [this] { said += "ready "; }, failed("setup "), paid("found "));
    }
    std::string heard()
    {
        // Waits for the first mark, then runs three more frames to collect callbacks that come
        // late or should not come at all.
        Pilot::until([this] { return !said.empty(); });
        for (int i = 0; i < 3; ++i) Frame::run();
        return std::exchange(said, {});
    }
};
} // namespace

TEST_F(PurchaseTest, PurchaseIsReportedUntilConsumed)
{
    start();
    EXPECT_EQ(heard(), "ready ");
    const auto store = Purchase::instance();
    _TABLE_SHOP goods;
    // The spaces around the id must be removed, as the mark "paid ruby.100 " below shows.
    goods.szProductID = " ruby.100 ";
    store->payForProduct(&goods, "for Li", paid("paid "), failed("failed "));
    EXPECT_EQ(said, "") << "called back before the function returned";
    EXPECT_EQ(heard(), "paid ruby.100 ");
    EXPECT_NE(receipt.find("for Li"), receipt.npos);

    store->payForProduct("ruby.100", "", paid("paid "), failed("failed "));
    EXPECT_EQ(heard(), "failed 7 ") << "not consumed yet";
    // This setting makes the simulated store fail with the given code. It has to be reset to 0, or
    // the following calls would fail too.
    Settings::setInteger("StoreFailure", -1005);
    store->payForProduct("ruby.500", "", paid("paid "), failed("failed "));
    EXPECT_EQ(heard(), "failed -1005 ");
    Settings::setInteger("StoreFailure", 0);

    start();
    // "ready" may come some frames before the open purchase is found, and heard() alone could
    // return too early.
    Pilot::until([this] { return said.find("found") != said.npos; });
    EXPECT_EQ(heard(), "ready found ruby.100 ");
    Purchase::instance()->consumeForPrudct(goods, consumed(), failed("failed "));
    EXPECT_EQ(heard(), "consumed ruby.100 ");
    // The purchase has already been consumed, so there is nothing left to consume and the store
    // answers with 8.
    Purchase::instance()->consumeForPrudct(goods, consumed(), failed("failed "));
    EXPECT_EQ(heard(), "failed 8 ");
    // After consuming, a restart must not report the purchase again.
    start();
    EXPECT_EQ(heard(), "ready ");
}

TEST_F(PurchaseTest, FailsIfThePurchaseCannotBeStored)
{
    start();
    EXPECT_EQ(heard(), "ready ");
    create_directories(folder.path / "data" / "StorePurchases.json.part"); // prevents writing the new file
    Purchase::instance()->payForProduct("ruby.100", "", paid("paid "), failed("failed "));
    EXPECT_EQ(heard(), "failed 6 ");
}

TEST_F(PurchaseTest, ProductDetailsSayThatNothingIsCharged)
{
    // The title comes from this row. The price of 30 must not appear in the details, which say
    // that there is no charge.
    makeAndOpen(R"(
[tb_mobile_shop]
dwShopID | szShopName | szProductID | fPriceValue
1        | 100 rubies | ruby.100    | 30
)");
    Localization::load(App::contentPath() / "texts");
    start();
    const auto detail = Purchase::instance()->GetPrudctDetail("ruby.100");
    ASSERT_TRUE(detail);
    EXPECT_EQ(detail->ToString(), "ID : 'ruby.100', Title : '100 rubies', Price : 'No charge', Currency : 'TWD'");
    EXPECT_EQ(detail->note, "Nothing is charged here: the host gives it to you.");
    // A product without a row in the shop table has no details.
    EXPECT_FALSE(Purchase::instance()->GetPrudctDetail("ruby.700"));
}

TEST_F(PurchaseTest, FailsOnAPhoneWithoutAStore)
{
    Settings::setInteger("NoPhoneServices", 1);
    start();
    const auto store = Purchase::instance();
    store->payForProduct("ruby.100", "", paid("paid "), failed("failed "));
    // Missing goods have a code of their own, 801, even if there is no store at all.
    store->payForProduct(nullptr, "", paid("paid "), failed("no goods "));
    store->consumeForPrudct("ruby.100", consumed(), failed("not consumed "));
    // Failures that are known at once still wait for the next frame, which delivers them in the
    // order of the calls.
    EXPECT_EQ(said, "");
    Frame::run();
    EXPECT_EQ(said, "failed 800 no goods 801 not consumed 800 ");
    EXPECT_FALSE(store->GetPrudctDetail("ruby.100"));
}

TEST_F(PurchaseTest, IgnoresALateReplyAfterARestart)
{
    // Keeps the object that the store would call back, so that the test can send the reply after
    // the purchase object is gone.
    Held<JavaObject> listener;
    Java::offer("com.vantor.iap.InAppPurchaseWithGoogle", [&] {
        auto store = std::make_shared<JavaObject>("store");
        // The simulated setup never answers, so `said` must stay empty until the end of the test.
        store->on("Setup", [](JavaValue, Held<JavaObject>, bool) {});
        store->on("payForProduct", [&](std::string, std::string, Held<JavaObject> asks) { listener = asks; });
        auto type = std::make_shared<JavaObject>("type");
        type->on("Instance", [store] { return store; });
        return type;
    });
    start();
    Purchase::instance()->payForProduct("ruby.100", "", paid("paid "), failed("failed "));
    Purchase::instance()->object()->destroy();
    Frame::run();
    ASSERT_FALSE(Purchase::Get());
    // The receiver no longer exists, so the reply has to be dropped without reaching the listener
    // of the purchase.
    listener->call("OnFailure", 1, "the player has closed the store");
    Frame::run();
    EXPECT_EQ(said, "");
}
