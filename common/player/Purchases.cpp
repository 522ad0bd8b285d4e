/*
 * Looks up and records purchases of limited offers, and evaluates the current sale. Both lists are
 * searched by shop id, and an id of 0 marks an unused entry in each. Purchase times and the sale
 * period are measured with ServerClock.
 */
#include "player/Purchases.h"

#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/ServerClock.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"

_SHOP_DATA* GetShopData(_USER_DATA& user, uint32_t shopID)
{
    const auto found = std::ranges::find(user.ShopData, static_cast<int32_t>(shopID), &_SHOP_DATA::nShopID);
    return found == user.ShopData.end() ? nullptr : &*found;
}

void GetShopData(_USER_DATA& user, const std::function<void(_SHOP_DATA&)>& action)
{
    for (_SHOP_DATA& bought : user.ShopData)
        if (bought.nShopID != 0) action(bought);
}

void UpdateShopData(_USER_DATA& user, int32_t shopID, int32_t count)
{
    _SHOP_DATA* bought = GetShopData(user, shopID);
    // The first purchase of an offer takes an unused record; if none is left, the purchase is not
    // recorded.
    if (!bought) bought = GetShopData(user, 0);
    if (!bought) return;
    bought->nShopID = shopID;
    SetDateTime(bought->dtBuyTime, ServerClock::now());
    // Counts accumulate: purchases of 2 and then 3 are stored as 5, with the time of the later
    // one.
    bought->nCount += count;
}

eSHOP_CLASS GetShopClass(const _USER_DATA& user)
{
    // The hundreds stand for gender and faction, the rest for the class. A character who is
    // neither male nor of the Order, with class value 2, gets 300 + 100 + 2 = 402.
    const int32_t group =
        (user.eGender == eGENDER::GENDER_MALE ? 100 : 300) + (user.eFaction == eFACTION::FACTION_ORDER ? 0 : 100);
    return eSHOP_CLASS(group + +user.eClass);
}

bool HasCostume(const _USER_DATA& user, const _TABLE_SHOP& goods, TableManager& tables)
{
    // The value is an item id only for offers of type ITEM, hence the check of the type before the
    // lookup.
    const auto id = static_cast<int32_t>(goods.dwBuyValue);
    const _TABLE_ITEM* const item =
        goods.dwBuyType == eSHOP_BUY_TYPE::SHOP_BUY_TYPE_ITEM ? tables.mTableItem.Find(id) : nullptr;
    if (!item || item->dwItemType != eITEMTYPE::ITEMTYPE_COSTUME) return false;
    return GetItemData_ItemCount(user, id) > 0 || std::ranges::count(user.StorageData, id, &_ITEM_DATA::nItemID) > 0;
}

void Init(_SALE_SHOP_INFO& sale)
{
    sale.dtStartTime = {};
    sale.dtExpireTime = {};
    sale.m_SaleShop = {};
}

bool IsSaleTime(const _SALE_SHOP_INFO& sale)
{
    const DateTime now = ServerClock::now();
    // Both ends are exclusive: at the exact start or expiry time the sale is off.
    return sale.nActive == 1 && GetDateTime(sale.dtStartTime) < now && now < GetDateTime(sale.dtExpireTime);
}

const _SALE_SHOP_SALEDATA* GetSaleData(const _SALE_SHOP_INFO& sale, int32_t shopID)
{
    const auto found = std::ranges::find(sale.m_SaleShop, shopID, &_SALE_SHOP_SALEDATA::nShopID);
    return found == sale.m_SaleShop.end() ? nullptr : &*found;
}

int32_t GetSaleDataCount(const _SALE_SHOP_INFO& sale)
{
    // Entries without a discount value are not counted, although GetSaleData still returns them.
    return static_cast<int32_t>(std::ranges::count_if(
        sale.m_SaleShop, [](const _SALE_SHOP_SALEDATA& offer) { return offer.nShopID != 0 && offer.nSaleValue != 0; }));
}
