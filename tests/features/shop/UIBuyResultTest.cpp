/*
 * Drives the window that reveals the items drawn in the shop, with the service's random draws
 * replaced by a set list where the items matter. The fixture's draw() buys and waits for the
 * window, and shown() and isOver() then read how far the reveal has come.
 */
#include "AtCounter.h"
#include "engine/ui/Button.h"
#include "net/protocol/packets/Items.h"
#include "ui/IconSlot.h"

namespace
{
class UIBuyResultTest : public AtCounter
{
protected:
    static constexpr int32_t ironSword = 1102, bestSword = 1106;
    Ref<UIBuyResult> result;

    void draw(int32_t shopID)
    {
        buy(shopID);
        // The window opens once the service has answered, so result is fetched after this wait. A
        // failed ASSERT leaves just this helper, not the test that called it.
        ASSERT_TRUE(waitFor([] { return UIBuyResult::IsShown(); }));
        result = shop()->uiBuyResult;
    }
    int shown() const
    {
        return static_cast<int>(
            std::ranges::count_if(result->showObjList, [](const auto& slot) { return slot->object()->isActive(); }));
    }
    bool isOver() const { return result->btn1->object()->isActive(); }
};
} // namespace

TEST_F(UIBuyResultTest, RevealsDrawnItemsOneByOneOrAtOnce)
{
    server::ShopBooks::of(service).draws = {bestSword, ironSword, bestSword};
    openAt(6, 1);
    draw(weaponDraw);
    run(1);
    EXPECT_TRUE(result->dragonAppear->isActive());
    EXPECT_EQ(shown(), 0);
    ASSERT_TRUE(waitFor([&] { return isOver(); }));
    run(1);
    EXPECT_EQ(shown(), 1);
    EXPECT_EQ(result->showObjList[0]->itemData->nItemID, bestSword);

    // Drawing again needs a new confirmation.
    tap(result->btn2);
    EXPECT_FALSE(UIBuyResult::IsShown());
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(0.5);
    // The one request is the purchase by draw() above. Neither btn2 nor the press in the popup has
    // sent a second.
    EXPECT_EQ(service.count<_PACKET_REQUEST_BUY_ITEM>(), 1);

    draw(elevenDraws);
    run(1);
    tap(result->skipButton);
    EXPECT_EQ(shown(), 11);
    EXPECT_TRUE(isOver());
    EXPECT_EQ(result->showObjList[10]->object()->position(), Vec3(340, -320, 0));
    run(5);
    EXPECT_TRUE(result->dragonLoop->isActive());
    tap(result->btn1);
    EXPECT_FALSE(UIBuyResult::IsShown());
    draw(weaponDraw);
    // The list held eleven slots after the previous draw and must shrink to one.
    EXPECT_EQ(result->showObjList.size(), 1);
    Finger::key(Key::Back); // skips the animation, too
    EXPECT_TRUE(isOver());
    Finger::key(Key::Back);
    EXPECT_FALSE(UIBuyResult::IsShown());
    EXPECT_TRUE(shop()->IsActive());
    EXPECT_EQ(player.point(ePOINT::RUBY), 100'000 - 600);
}

TEST_F(UIBuyResultTest, SkipsAnimationAfterWindowWasCovered)
{
    openAt(6, 1);
    draw(elevenDraws);
    ASSERT_TRUE(waitFor([&] { return shown() > 2; }));
    shop()->object()->setActive(false); // covered by another window
    run(1);
    shop()->object()->setActive(true);
    run(0.2);
    EXPECT_EQ(shown(), 11);
    EXPECT_TRUE(isOver());
}
