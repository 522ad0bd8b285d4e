/*
 * Checks that the banners of the shop's recommendation panel open the matching shop group, and
 * that the costume banner changes its picture from one opening to the next.
 */
#include "AtCounter.h"
#include "engine/ui/Button.h"
#include "engine/ui/Texture.h"

namespace
{
class UIShopRecommendTest : public AtCounter
{
};
} // namespace

TEST_F(UIShopRecommendTest, BannersLeadToTheirGoods)
{
    openAt(1, 12);
    const auto advice = shop()->uiShopRecommend;
    const auto open = [&] {
        Pilot::press("InterShop.uiShop.OnRecommend");
        run(0.5);
        return advice->costumeBanner->picture();
    };
    const auto first = open();
    ASSERT_TRUE(first);
    EXPECT_FALSE(advice->buttonBestSeller->object()->isActive());
    Finger::key(Key::Back); // closes only the panel
    EXPECT_FALSE(advice->isActive());
    EXPECT_NE(open(), first);
    tap(advice->buttonCostumeLimited);
    EXPECT_FALSE(advice->isActive());
    EXPECT_EQ(shop()->uiShop->shopGroup, 51);

    GameData::Inst()->BestSellerInfo = {beginnersBox, 2101, 99};
    // The third opening shows the first picture again, so the costume banners take turns: first,
    // another, first.
    EXPECT_EQ(open(), first);
    tap(advice->buttonBestSeller);
    EXPECT_EQ(shop()->uiShop->shopGroup, UIShop::BESTSELLER);
    EXPECT_TRUE(offerOf(2101));
}
