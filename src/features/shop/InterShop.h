#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/shop/UIShop.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"

/// The shop.
class InterShop : public NGUIBehaviour
{
public:
    Ref<UIShop> uiShop;
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }

    // ---- Opens it where these are sold
    static void OnOpenRuby() { UNBUILT(); }
    static void OnOpenDiamond() { UNBUILT(); }
    static void OnOpenGold() { UNBUILT(); }
    static void OnOpenPotion() { UNBUILT(); }
    static void OnOpenShowGoods() { UNBUILT(); } // what it recommends

    /// Buys one of it. `bBuyMessage`: the player is told.
    static void Send_ReqItemBuy(int32_t dwShopID, Callback<void(bool ok, int32_t shopID, int32_t count)> actionResponse,
                                eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage)
    {
        UNBUILT(actionResponse);
    }

    /// The currency that a price is in, or the item.
    static std::string GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE priceType, uint32_t priceItemID = 0);
};
