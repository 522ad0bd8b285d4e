#pragma once

// What the player has bought where purchases are limited, and sales.

#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"

#include <cstdint>
#include <functional>

class TableManager;
struct _TABLE_SHOP;
struct _USER_DATA;

/// Null when nothing has been bought of the offer.
_SHOP_DATA* GetShopData(_USER_DATA& user, uint32_t shopID);
void GetShopData(_USER_DATA& user, const std::function<void(_SHOP_DATA&)>& action);
/// So many more have been bought, now.
void UpdateShopData(_USER_DATA& user, int32_t shopID, int32_t count);
/// Which offers the shop has for this character.
eSHOP_CLASS GetShopClass(const _USER_DATA& user);
/// That is for sale here: nobody is sold a second one.
bool HasCostume(const _USER_DATA& user, const _TABLE_SHOP& goods, TableManager& tables);

/// Nothing is cheaper.
void Init(_SALE_SHOP_INFO& sale);
bool IsSaleTime(const _SALE_SHOP_INFO& sale);
/// Null when the offer is not part of the sale.
const _SALE_SHOP_SALEDATA* GetSaleData(const _SALE_SHOP_INFO& sale, int32_t shopID);
int32_t GetSaleDataCount(const _SALE_SHOP_INFO& sale);
