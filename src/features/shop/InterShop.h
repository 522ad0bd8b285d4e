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

/// Shop window, with static functions for buying and selling that other windows also use.
class InterShop : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIShop> uiShop;
    Opt<UIShopRecommend> uiShopRecommend;
    Ref<UIBuyResult> uiBuyResult; // loaded on first use
    /// Icons of items that are used as a currency, by item id.
    inline static std::map<int32_t, std::string> dicEventItemID;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateData();
    void UpdateRubyGold() override;
    /// Updates the badges on the tabs of the shop.
    void CheckNewContent(bool update) override;
    /// Calls `actionTab` for each tab that needs a badge, perhaps more than once. `tabKey`: the group of a subtab, or 100000 +
    /// the type of a main tab.
    static void CheckBadgeTab(const Callback<void(int32_t tabKey)>& actionTab);
    /// Passes to `actionResult` whether a tab of the shop needs a badge.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// Updates the list of goods in a visible shop window. Otherwise, checks the badges that lead to the shop.
    static void UpdateGoods();

    LAYOUT_FIELDS(uiTitlebar, uiShop, uiShopRecommend)

    // ---- Opening a tab
    static void OnOpenTab(uint32_t newShopType, uint32_t newShopGroup);
    static void OnOpenRuby() { OnOpenTab(1, 12); }
    static void OnOpenDiamond() { OnOpenTab(1, 13); }
    static void OnOpenGold() { OnOpenTab(1, 14); }
    static void OnOpenPotion() { OnOpenTab(2, 22); }
    static void OnOpenItemShop() { OnOpenTab(2, 23); }
    static void OnOpenShowGoods() { OnOpenTab(UIShop::ShowGoodsType, UIShop::ShowGoodsGroup); } // recommended goods
    static void OnOpenRandomBox() { OnOpenTab(6, 1); }
    static void OnOpenLucky() { OnOpenTab(6, UIShop::LUCKYGROUP); }
    static void OnOpenArena() { OnOpenTab(6, 11); }
    static void OnOpenSaleGroup() { OnOpenTab(6, UIShop::SALEGROUP); }
    static void OnOpenSeasionpass() { OnOpenTab(3, 7); }
    static void OnOpenCostume() { OnOpenTab(5, 51); }

    // ---- Buying and selling, for all windows
    using Bought = Callback<void(bool ok, int32_t shopID, int32_t count)>;
    /// Buys one unit of the goods `dwShopID`.
    static void Send_ReqItemBuy(int32_t dwShopID, Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage)
    {
        Send_ReqItemBuy(dwShopID, 1, 0, 0, std::move(actionResponse), dwBuyType, bBuyMessage);
    }
    static void Send_ReqItemBuy(int32_t dwShopID, int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop,
                                Bought actionResponse, eSHOP_BUY_TYPE dwBuyType, bool bBuyMessage);
    /// Requests the goods of an in-app purchase from the server. Idempotent: the server delivers each order at most once.
    /// `code`: 1 delivered now, 2 handled by an earlier request, below 1 on failure.
    static void Send_ReqStorePurchase(int32_t dwShopID, const std::string& szPurchaseInfo,
                                      const std::string& szSignature,
                                      Callback<void(int32_t code, int32_t shopID)> actionResponse,
                                      eSHOP_BUY_TYPE dwBuyType);
    /// Buys an offer of the lucky shop.
    static void Send_ReqBuyLuckyShopItem(int32_t dwShopID);
    /// Buys `count` units of goods from the arena tab of the shop.
    static void Send_ReqBuyArenaItem(int32_t shopID, int32_t count, Bought actionResponse, eSHOP_BUY_TYPE dwBuyType);
    /// Callback for the result of a sale: above 0 on success. Not called if the player cancels.
    using Sold = Callback<void(int32_t)>;
    /// Sells an item after the player has confirmed. For a stackable item, first asks how many to sell.
    static void OnSell(const Held<_ITEM_DATA>& itemData, Sold actionResult);
    /// Sells items after the player has confirmed. `bOverlap`: set this for a single stack, so that the question states the
    /// quantity in `listCount`.
    static void OnSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount, Sold actionResult,
                       bool bOverlap = false);
    static void Send_ReqItemSell(const std::vector<int32_t>& listSerial, const std::vector<int32_t>& listCount,
                                 Sold actionResult);
    /// Shows a message about a received item. Callback for UpdateItemData().
    static void UpdateInven(int32_t index, const _ITEM_DATA& invenItem, const _ITEM_DATA& newItem);
    /// Tells the player that the inventory is full, and offers to open it.
    static void ShortInvenWarning();

    /// Passes the result panel for random items to `actionLoaded`. Loads the panel if necessary.
    static void GetUIBuyResult(Callback<void(const Ref<UIBuyResult>&)> actionLoaded);

    /// Returns the icon name for a price type. For SHOP_PRICE_TYPE_ITEM, returns the entry of `dicEventItemID` for the item
    /// `priceItemID`. Returns an empty string if there is none.
    static std::string GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE priceType, uint32_t priceItemID = 0);
    /// Returns the first goods with this price type for the player's class. Null if there are none.
    static const _TABLE_SHOP* GetTable(eSHOP_PRICE_TYPE shopPriceType);

protected:
    void created() override;
    void started() override;
};
