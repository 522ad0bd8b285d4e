#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "features/shop/UIBuyResult.h"
#include "features/shop/UIShop.h"
#include "features/shop/UIShopRecommend.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

#include <vector>

/// The shop.
class InterShop : public NGUIBehaviour
{
public:
    Ref<UIShop> uiShop;
    Ref<UIShopRecommend> uiShopRecommend;
    /// What it gives for free may have changed.
    void CheckNewContent(bool update) override { UNBUILT(); }
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }

    // ---- Opens it where these are sold
    static void OnOpenRuby() { OpenUnbuilt(); }
    static void OnOpenDiamond() { OpenUnbuilt(); }
    static void OnOpenGold() { OpenUnbuilt(); }
    static void OnOpenPotion() { OpenUnbuilt(); }
    static void OnOpenItemShop() { OpenUnbuilt(); }
    static void OnOpenShowGoods() { OpenUnbuilt(); } // what it recommends
    static void OnOpenRandomBox() { OpenUnbuilt(); }
    static void OnOpenLucky() { OpenUnbuilt(); }
    static void OnOpenArena() { OpenUnbuilt(); }
    static void OnOpenSaleGroup() { OpenUnbuilt(); }
    static void OnOpenSeasionpass() { OpenUnbuilt(); }
    static void OnOpenCostume() { OpenUnbuilt(); }

    // ---- Buying and selling, for every window
    using Bought = Callback<void(bool ok, int32_t shopID, int32_t count)>;
    /// Buys one of it. `bBuyMessage`: the player is told.
    static void Send_ReqItemBuy(int32_t dwShopID, Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage)
    {
        Send_ReqItemBuy(dwShopID, 1, 0, 0, std::move(actionResponse), dwBuyType, bBuyMessage);
    }
    static void Send_ReqItemBuy(int32_t dwShopID, int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop,
                                Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage);
    /// The game server hands over what the store was paid for. With an answer it hears whether, and of which goods.
    static void Send_ReqStorePurchase(int32_t dwShopID, const std::string& szPurchaseInfo,
                                      const std::string& szSignature,
                                      Callback<void(bool ok, int32_t shopID)> actionResponse, eSHOP_BUY_TYPE dwBuyType)
    {
        UNBUILT();
    }
    /// Hears 0 when the item cannot be sold, else the server's code; nothing when the player does not want to.
    using Sold = Callback<void(int32_t)>;
    /// Asks how many of a stack, and whether he is sure.
    static void OnSell(const Held<_ITEM_DATA>& itemData, Sold actionResult);
    /// Several at once. `bOverlap`: it is a part of one stack.
    static void OnSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount, Sold actionResult,
                       bool bOverlap = false);
    static void Send_ReqItemSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount,
                                 Sold actionResult);
    /// Tells that something has come into the bag. An ItemChange of player/UserItems.h.
    static void UpdateInven(int32_t index, const _ITEM_DATA& invenItem, const _ITEM_DATA& newItem);
    /// The bag is full: whether the player wants to see it.
    static void ShortInvenWarning();

    /// The panel that shows what has been drawn; loaded when it is first needed.
    static void GetUIBuyResult(Callback<void(const Ref<UIBuyResult>&)> actionLoaded) { UNBUILT(); }
    /// What has been drawn.
    static void ShowBuyResult(const struct _PACKET_RESPONSE_BUY_ITEM& reply, eSHOP_BUY_TYPE dwBuyType) { UNBUILT(); }

    /// The currency that a price is in, or the item.
    static std::string GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE priceType, uint32_t priceItemID = 0);

private:
    static void OpenUnbuilt(); // the player is told
};
