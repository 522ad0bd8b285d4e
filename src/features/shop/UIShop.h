#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

struct Service;
struct _TABLE_SHOP;

/// The panel of the shop's window, and the catalogue: what is for sale, and on which tab.
class UIShop : public UIInternalBase
{
public:
    static constexpr uint32_t SALEGROUP = 1001;
    static constexpr uint32_t BESTSELLER = 1002;

    uint32_t shopType = 1;
    uint32_t shopGroup = 12;

    // ---- The catalogue
    inline static int32_t nShowGoods = 0; // the main menu's offer: 0 not shown yet, 1 shown, 2 seen
    inline static bool bUpdateLuckyShop = true;

    /// Sorts the goods into their tabs; nothing while the shop's window is loaded.
    static void SetTable() { UNBUILT(); }
    /// Whether this store sells it, and to this class (`GetShopClass`).
    static bool ConditionShopItem(const Service* service, uint32_t dwClass, const _TABLE_SHOP& tbl) { UNBUILT(); }
    bool IsValidTab(uint32_t newShopType, uint32_t newShopGroup) { UNBUILT(); }
    /// 2: the group's goods have large rows.
    static int32_t ShopUIType(uint32_t group) { UNBUILT(); }
    static void UpdateSaleShop() { UNBUILT(); }
    static void UpdateBestSeller() { UNBUILT(); }
    /// Offers goods in the main menu.
    static void UpdateShowGoods(bool bShow) { UNBUILT(); }

    // ---- The panel
    void UpdateData(bool resetPosition) { UNBUILT(); }
    void UpdateTab() { UNBUILT(); }
    /// Group 0: the type's first one.
    void ChangeTab(uint32_t newShopType, uint32_t newShopGroup) { UNBUILT(); }
    static void Send_ReqLuckyShopList() { UNBUILT(); }
    static void UpdateLuckyShop() { UNBUILT(); }
};
