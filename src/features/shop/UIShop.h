#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The goods of the shop.
class UIShop : public Component
{
public:
    inline static int32_t nShowGoods = 0;
    inline static bool bUpdateLuckyShop = false;

    /// Sorts the goods into their lists.
    static void SetTable() { UNBUILT(); }
    void UpdateData(bool resetPosition) { UNBUILT(); }
    static void UpdateSaleShop() { UNBUILT(); }
    static void UpdateLuckyShop() { UNBUILT(); }
    /// Offers goods in the main menu.
    static void UpdateShowGoods(bool bShow) { UNBUILT(); }
};
