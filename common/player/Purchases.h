#pragma once

// Sales, and the player's purchases of offers with a purchase limit.

#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"

#include <cstdint>
#include <functional>

class TableManager;
struct _TABLE_SHOP;
struct _USER_DATA;

/// Returns the player's purchase record of an offer, or null.
_SHOP_DATA* GetShopData(_USER_DATA& user, uint32_t shopID);
void GetShopData(_USER_DATA& user, const std::function<void(_SHOP_DATA&)>& action);
/// Adds `count` purchases of an offer at the current time.
void UpdateShopData(_USER_DATA& user, int32_t shopID, int32_t count);
/// Returns the code of the character's class, faction and gender, by which the shop filters its offers.
eSHOP_CLASS GetShopClass(const _USER_DATA& user);
/// Whether the offer is a costume that the player already has in the inventory or storage.
bool HasCostume(const _USER_DATA& user, const _TABLE_SHOP& goods, TableManager& tables);

/// Clears the period and the discounts of a sale.
void Init(_SALE_SHOP_INFO& sale);
bool IsSaleTime(const _SALE_SHOP_INFO& sale);
/// Returns the discount of an offer; null if the offer is not part of the sale.
const _SALE_SHOP_SALEDATA* GetSaleData(const _SALE_SHOP_INFO& sale, int32_t shopID);
int32_t GetSaleDataCount(const _SALE_SHOP_INFO& sale);
