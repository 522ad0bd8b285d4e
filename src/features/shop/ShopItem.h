#pragma once

#include "engine/Unbuilt.h"

struct _TABLE_SHOP;

/// Goods in the shop.
class ShopItem
{
public:
    /// Whether there is room in the bag, and enough to pay with. If not, the player hears of it.
    static bool CheckBuyCondition(const _TABLE_SHOP& tbl, int32_t priceType) { UNBUILT(); }
};
