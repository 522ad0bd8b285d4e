/*
 * Picks the inventory items of a package, the shop texts for a language and the display order of
 * two effects.
 */
#include "tables/rows/ShopRows.h"

#include "tables/rows/Languages.h"

void _TABLE_SHOP_PACKAGE_ITEM::GetItem(const std::function<void(int32_t item, int32_t count)>& callback) const
{
    if (dwToSend) return; // delivered by mail
    constexpr int32_t item = 1, costume = 3;
    // A const list yields 0 past its end, so an entry without a count still reaches the callback,
    // with count 0.
    for (size_t i = 0; i < dwItemType.size(); ++i)
        if (dwItemType[i] == item || dwItemType[i] == costume) callback(dwItemIndex[i], dwitemcount[i]);
}

void _TABLE_SHOP_STRING::GetLanguage(std::string_view code, std::string& shopName, std::string& description) const
{
    shopName =
        byLanguage(code, szShopNameEnglish, szShopNameKorea, szShopNameTaiwan, szShopNameThailand, szShopNameVietnam);
    description = byLanguage(code, szDescriptionEnglish, szDescriptionKorea, szDescriptionTaiwan, szDescriptionThailand,
                             szDescriptionVietnam);
}

int32_t _TABLE_EFFECTGOODS::Compare(const _TABLE_EFFECTGOODS& x, const _TABLE_EFFECTGOODS& y)
{
    // Higher labels come first: 4 against 1 gives -1. Equal labels fall back to ascending dwOrder.
    if (x.dwGoodsTypeBuy != y.dwGoodsTypeBuy) return x.dwGoodsTypeBuy > y.dwGoodsTypeBuy ? -1 : 1;
    return x.dwOrder == y.dwOrder ? 0 : x.dwOrder < y.dwOrder ? -1 : 1;
}
