#pragma once

// Shop offers.

#include "net/protocol/Enums.h"
#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

#include <functional>

/// Shop offers, including products of app stores.
struct _TABLE_SHOP
{
    uint32_t dwShopID = 0;    // offer id (key)
    uint32_t dwShopType = 0;  // shop (tab) of the offer; 0 = not listed
    uint32_t dwShopGroup = 0; // sub-tab; 0 = not listed
    Term szShopName;
    Term szDescription;
    uint32_t dwIcon = 0;
    uint32_t dwClass = 0;     // class that can buy the offer; 0 = all
    std::string szProductID;  // product id in the app store, for offers for real money
    uint32_t dwStoreType = 0; // app store for which the offer is listed; 0 = all
    // price currency (eSHOP_PRICE_TYPE values; 9 = paid with the item dwPriceItemID)
    uint32_t dwPriceType = 0;
    uint32_t dwPriceItemID = 0; // item paid with, for item prices; 0 = none
    float fPriceValue = 0;
    uint32_t dwPriceType2 = 0;   // currency of an alternative price; 0 = none
    uint32_t dwPriceItemID2 = 0; // item of the alternative price
    float fPriceValue2 = 0;
    eSHOP_BUY_TYPE dwBuyType{};  // type of the purchased item or value (eSHOP_BUY_TYPE)
    uint32_t dwBuyValue = 0;     // item (or value) given
    uint32_t dwValueCount = 0;   // count given
    eSHOP_BUY_TYPE dwBuyType2{}; // type of an additional item or value; 0 = none
    uint32_t dwBuyValue2 = 0;    // additional item (or value) given
    uint32_t dwValueCount2 = 0;  // count of the addition
    std::string szAddprovision;  // additional text on the offer (not a term); empty = none
    uint32_t dwMileage = 0;      // bonus points (mileage) granted
    uint32_t dwFreeType = 0;
    // minutes until the offer is available again, for free offers and eLIMITTYPE_MINUTE; 0 = none
    uint32_t dwFreeCooltime = 0;
    eLIMITTYPE dwTimeLimitType{};     // period of the purchase limit
    uint32_t dwTimeLimit_Count = 0;   // purchases allowed per period
    uint32_t dwLimitLeagueArena2 = 0; // league required in the three-against-three arena
    uint32_t dwOSType = 0;            // 1 = listed in stores with StartupFlag::STORE; purchases need dwVisible, too
    uint32_t dwVisible = 0;           // 1 = for sale
    uint32_t dwpackageID = 0;         // package contents row (_TABLE_SHOP_PACKAGE_ITEM)
    uint32_t dwEventLineUp = 0;       // above 10 = the main menu advertises the offer; the last digit selects a badge
    uint32_t dwpaybackID = 0;
    // offer that replaces this one after the purchase
    uint32_t dwNextShopID = 0;
    uint32_t dwFirstBuy = 0; // 1 = highlighted until the first purchase
    uint32_t dwAddIcon = 0;  // additional icon on the offer; 0 = none
    uint32_t dwEventShop = 0;

    std::string ShopName() const { return szShopName.text(); }
    std::string Description() const { return szDescription.text(); }

    /// Returns the store product id without surrounding whitespace.
    std::string_view GetProductID() const { return trimmed(szProductID); }

    FIELDS(dwShopID, dwShopType, dwShopGroup, szShopName, szDescription, dwIcon, dwClass, szProductID, dwStoreType,
           dwPriceType, dwPriceItemID, fPriceValue, dwPriceType2, dwPriceItemID2, fPriceValue2, dwBuyType, dwBuyValue,
           dwValueCount, dwBuyType2, dwBuyValue2, dwValueCount2, szAddprovision, dwMileage, dwFreeType, dwFreeCooltime,
           dwTimeLimitType, dwTimeLimit_Count, dwLimitLeagueArena2, dwOSType, dwVisible, dwpackageID, dwEventLineUp,
           dwpaybackID, dwNextShopID, dwFirstBuy, dwAddIcon, dwEventShop)
};

/// Contents of shop packages.
struct _TABLE_SHOP_PACKAGE_ITEM
{
    uint32_t dwpackageID = 0; // package id (key)
    uint32_t dwToSend = 0;    // not 0: the contents are sent by mail, not put into the inventory
    // kind of each content entry (eSHOP_PACKAGE: 1 item, 2 buff, 3 costume, 4 season pass)
    Entries<int32_t> dwItemType;
    Entries<int32_t> dwItemIndex; // id of each content entry
    Entries<int32_t> dwitemcount; // count of each content entry

    /// Calls callback(item, count) for each item of the package. Does nothing if the package is sent by mail.
    void GetItem(const std::function<void(int32_t item, int32_t count)>& callback) const;

    FIELDS(dwpackageID, dwToSend, dwItemType, dwItemIndex, dwitemcount)
};

/// Names and descriptions of shop offers in five languages.
struct _TABLE_SHOP_STRING
{
    uint32_t dwID = 0;
    std::string szShopNameKorea, szDescriptionKorea;
    std::string szShopNameEnglish, szDescriptionEnglish;
    std::string szShopNameTaiwan, szDescriptionTaiwan;
    std::string szShopNameThailand, szDescriptionThailand;
    std::string szShopNameVietnam, szDescriptionVietnam;

    /// Returns the texts in the language `code`, which is "en", "ko", "zh-TW", "th" or "vi"; empty texts for any other code.
    void GetLanguage(std::string_view code, std::string& shopName, std::string& description) const;

    FIELDS(dwID, szShopNameKorea, szDescriptionKorea, szShopNameEnglish, szDescriptionEnglish, szShopNameTaiwan,
           szDescriptionTaiwan, szShopNameThailand, szDescriptionThailand, szShopNameVietnam, szDescriptionVietnam)
};

/// Visual effects that players can buy for their characters, such as glowing weapons.
struct _TABLE_EFFECTGOODS
{
    uint32_t dwID = 0;
    uint32_t dwServiceStep = 0;
    Term szName;
    Term szComment;
    std::string szFxName;   // beginning of the effect's file names
    uint32_t dwVisible = 0; // shown in the shop
    uint32_t dwIcon = 0;
    uint32_t dwTap = 0;          // 1-based shop tab
    uint32_t dwType = 0;         // effect slot type; a new effect replaces the equipped effect of this type
    uint32_t dwAbility_01 = 0;   // ability row (_TABLE_EFFECTGOODS_ABILITY) until dwTime is over
    uint32_t dwAbility_02 = 0;   // ability row from then on
    uint32_t dwTime = 0;         // duration in seconds
    uint32_t dwGoodsTypeBuy = 0; // label in the shop: 1 sale; 2 bonus; 3 popular; 4 new; higher values are listed first
    uint32_t dwGoodsTypeExtension = 0; // 1 = extensions cost dwExtensionValueSale
    uint32_t dwOrder = 0;              // display order (ascending)
    uint32_t dwBuyType = 0;            // buy currency
    uint32_t dwBuyValue = 0;           // buy price
    uint32_t dwBuyValueNew = 0;        // unused
    uint32_t dwBuyValueSale = 0;       // buy price for dwGoodsTypeBuy 1
    uint32_t dwExtensionType = 0;      // extension currency
    uint32_t dwExtensionValue = 0;     // extension price
    uint32_t dwExtensionValueSale = 0; // extension price for dwGoodsTypeExtension 1

    std::string Name() const { return szName.text(); }
    std::string Comment() const { return szComment.text(); }

    /// Returns the zero-based shop tab.
    int32_t Tap() const { return static_cast<int32_t>(dwTap) - 1; }
    bool IsSaleBuy() const { return dwGoodsTypeBuy == 1; }
    bool IsSaleExtension() const { return dwGoodsTypeExtension == 1; }
    uint32_t BuyPrice() const { return IsSaleBuy() ? dwBuyValueSale : dwBuyValue; }
    uint32_t ExtensionPrice() const { return IsSaleExtension() ? dwExtensionValueSale : dwExtensionValue; }
    /// Sort order in the shop: negative if x comes first.
    static int32_t Compare(const _TABLE_EFFECTGOODS& x, const _TABLE_EFFECTGOODS& y);

    FIELDS(dwID, dwServiceStep, szName, szComment, szFxName, dwVisible, dwIcon, dwTap, dwType, dwAbility_01,
           dwAbility_02, dwTime, dwGoodsTypeBuy, dwGoodsTypeExtension, dwOrder, dwBuyType, dwBuyValue, dwBuyValueNew,
           dwBuyValueSale, dwExtensionType, dwExtensionValue, dwExtensionValueSale)
};

/// Abilities that a visual effect gives to its owner.
struct _TABLE_EFFECTGOODS_ABILITY : AbilityRow
{
};
