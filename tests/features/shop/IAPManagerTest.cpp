#include "AtCounter.h"
#include "device/AppsFlyerSingleton.h"
#include "engine/Files.h"
#include "engine/Settings.h"
#include "features/shop/IAPManager.h"
#include "net/protocol/packets/Purchases.h"
#include "player/UserItems.h"
#include "ui/InterMessage.h"

namespace
{
class IAPManagerTest : public AtCounter
{
protected:
    static constexpr int32_t jadeRing = 2301;

    ~IAPManagerTest() override
    {
        for (const char* setting : {"StoreFailure", "StoreConsumeFailure"}) Settings::setInteger(setting, 0);
    }

    int64_t rings() const { return CountUsable(*GameData::Inst()->_UserData, jadeRing); }
    int64_t given() const { return CountUsable(player.record, jadeRing); }
    static std::string owned()
    {
        const auto file = App::dataPath() / "StorePurchases.json";
        return exists(file) ? readFile(file) : "[]";
    }
    static bool isConsumed() { return owned().find("box.beginner") == std::string::npos; }
    /// The phone's threads answer in their own time.
    static void settle()
    {
        for (int i = 0; i < 20; ++i) {
            run(0.2);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    /// The client is killed and started again: it knows only what the store tells it.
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

TEST_F(IAPManagerTest, TheBoxIsInTheBagAndTheNextInItsPlace)
{
    openAt(3, 6);
    EXPECT_FALSE(offerOf(wanderersBox));
    buy(beginnersBox);
    ASSERT_TRUE(waitFor([] { return bool(offerOf(wanderersBox)); }));
    EXPECT_FALSE(offerOf(beginnersBox));
    EXPECT_EQ(rings(), 1);
    ASSERT_TRUE(waitFor([] { return isConsumed(); }));
    EXPECT_EQ(service.last("firstpayment")["playerid"].toInt(), player.record.dwPlayerID);
}
