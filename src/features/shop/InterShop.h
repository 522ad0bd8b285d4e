#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"
#include "features/shop/UIBuyResult.h"
#include "features/shop/UIShop.h"
#include "features/shop/UIShopRecommend.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

#include <map>
#include <vector>

/// The shop.
class InterShop : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIShop> uiShop;
    Opt<UIShopRecommend> uiShopRecommend;
    Ref<UIBuyResult> uiBuyResult; // loaded when it is first needed
    /// The sprites of items that goods are paid with.
    inline static std::map<int32_t, std::string> dicEventItemID;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateData();
    void UpdateRubyGold() override;
    /// What it gives for free may have changed.
    void CheckNewContent(bool update) override;
    /// Hears of each tab with something new. The key of a type is 100000 more.
    static void CheckBadgeTab(const Callback<void(int32_t tabKey)>& actionTab);
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// What is for sale has changed: an open shop shows it.
    static void UpdateGoods();

    LAYOUT_FIELDS(uiTitlebar, uiShop, uiShopRecommend)

    // ---- Opens it where these are sold
    static void OnOpenTab(uint32_t newShopType, uint32_t newShopGroup);
    static void OnOpenRuby() { OnOpenTab(1, 12); }
    static void OnOpenDiamond() { OnOpenTab(1, 13); }
    static void OnOpenGold() { OnOpenTab(1, 14); }
    static void OnOpenPotion() { OnOpenTab(2, 22); }
    static void OnOpenItemShop() { OnOpenTab(2, 23); }
    static void OnOpenShowGoods() { OnOpenTab(UIShop::ShowGoodsType, UIShop::ShowGoodsGroup); } // what it recommends
    static void OnOpenRandomBox() { OnOpenTab(6, 1); }
    static void OnOpenLucky() { OnOpenTab(6, UIShop::LUCKYGROUP); }
    static void OnOpenArena() { OnOpenTab(6, 11); }
    static void OnOpenSaleGroup() { OnOpenTab(6, UIShop::SALEGROUP); }
    static void OnOpenSeasionpass() { OnOpenTab(3, 7); }
    static void OnOpenCostume() { OnOpenTab(5, 51); }

    // ---- Buying and selling, for every window
    using Bought = Callback<void(bool ok, int32_t shopID, int32_t count)>;
    /// Buys one of it. `bBuyMessage`: the player is told.
    static void Send_ReqItemBuy(int32_t dwShopID, Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage)
    {
        Send_ReqItemBuy(dwShopID, 1, 0, 0, std::move(actionResponse), dwBuyType, bBuyMessage);
    }
    static void Send_ReqItemBuy(int32_t dwShopID, int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop,
                                Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage);
    /// The game server hands over what the store was paid for. The code is 1; 2 when it had done so before; less when it
    /// refuses, or does not answer.
    static void Send_ReqStorePurchase(int32_t dwShopID, const std::string& szPurchaseInfo,
                                      const std::string& szSignature,
                                      Callback<void(int32_t code, int32_t shopID)> actionResponse,
                                      eSHOP_BUY_TYPE dwBuyType);
    /// An offer of the lucky shop.
    static void Send_ReqBuyLuckyShopItem(int32_t dwShopID);
    /// For arena coins.
    static void Send_ReqBuyArenaItem(int32_t shopID, int32_t count, Bought actionResponse, eSHOP_BUY_TYPE dwBuyType);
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
    static void GetUIBuyResult(Callback<void(const Ref<UIBuyResult>&)> actionLoaded);

    /// The currency that a price is in, or the item.
    static std::string GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE priceType, uint32_t priceItemID = 0);
    /// The first one with this price that the player can have, or null.
    static const _TABLE_SHOP* GetTable(eSHOP_PRICE_TYPE shopPriceType);

protected:
    void created() override;
    void started() override;
};
