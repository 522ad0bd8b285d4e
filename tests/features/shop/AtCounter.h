#pragma once

#include "../../world/InZone.h"
#include "features/shop/InterShop.h"
#include "features/shop/ShopItem.h"
#include "server/features/shop/Shop.h"
#include "tables/rows/ShopRows.h"
#include "ui/MessageBox.h"

/// Fixture for purchases in the shop. The player has plenty of gold, rubies and diamonds.
class AtCounter : public InZone
{
protected:
    static constexpr int32_t beginnersBox = 7001, wanderersBox = 7002, weaponDraw = 7101, elevenDraws = 7102,
                             dragonsHoard = 7111, turtlesHoard = 7112;

    AtCounter()
    {
        MessageBox::Inst();
        for (const ePOINT point : {ePOINT::GOLD, ePOINT::RUBY, ePOINT::CASH}) player.point(point) = 100'000;
        player.tellCurrencies();
        run(0.2);
    }

    static Ref<InterShop> shop() { return window<InterShop>(NGType::Shop); }
    static void openAt(uint32_t type, uint32_t group)
    {
        InterShop::OnOpenTab(type, group);
        ASSERT_TRUE(waitFor([] { return shop() && shop()->IsActive(); }));
        run(1);
    }
    /// Returns the list item of `shopID`, or null.
    static Ref<ShopItem> offerOf(int32_t shopID)
    {
        for (const auto& row : shop()->uiShop->object()->getAllBelow<ShopItem>())
            if (row->tbl && row->tbl->dwShopID == static_cast<uint32_t>(shopID)) return row;
        return nullptr;
    }
    /// Taps the offer, and confirms the purchase.
    static void buy(int32_t shopID)
    {
        const auto offer = offerOf(shopID);
        ASSERT_TRUE(offer);
        tap(offer->button);
        Pilot::press("MessagePopup.buttonDatas1.button");
    }
};
