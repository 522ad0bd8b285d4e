#pragma once

// All currencies, for client and service. A window that supports only some of them lists these, and looks up the rest here.

#include "net/protocol/Enums.h"
#include "net/protocol/ErrorCode.h"

struct Currency
{
    ePOINT point;               // index in the player's record
    int32_t lack;               // error code for an insufficient amount
    eSHOP_PRICE_TYPE priceType; // currency of a price; 0: not used in prices
    int32_t item;               // item that describes the currency; 0: none
    const char* picture;        // icon beside prices
};

inline constexpr Currency currencies[] = {
    {ePOINT::GOLD, ErrorCode::ERROR_NEED_GOLD, eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_GOLD, 2, "gold_1"},
    {ePOINT::RUBY, ErrorCode::ERROR_NEED_RUBY, eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_RUBY, 3, "gem_1"},
    {ePOINT::CASH, ErrorCode::ERROR_NEED_CASH, eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_DIAMOND, 4, "gem_2"},
    {ePOINT::SOCIALPOINT, ErrorCode::ERROR_NEED_SOCIALPOINT, eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_SOCIAL_POINT, 5,
     "socialpoint"},
    {ePOINT::MILEAGE, ErrorCode::ERROR_NEED_MILEAGE, eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MILEAGE, 0, "UI_shoppoint"},
    {ePOINT::ARENAPOINT, ErrorCode::ERROR_NEED_ARENA_POINT, eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ARENA3VS3, 38,
     "pvp_icon"},
    {ePOINT::MUNPAGOLD, ErrorCode::ERROR_NEED_MUNPAGOLD, eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MUNPA_GOLD, 35,
     "guildpoint"},
    {ePOINT::SKILLPOINT, ErrorCode::ERROR_NEED_SKILLPOINT, {}, 6, ""},
    {ePOINT::MUNPAPOINT, ErrorCode::ERROR_NEED_MUNPAPOINT, {}, 34, ""},
    {ePOINT::ROULETTEPOINT, ErrorCode::ERROR_NEED_ROULETTE_POINT, {}, 7, ""},
    {ePOINT::LUCKYCOIN, ErrorCode::ERROR_NEED_LCUKY_COIN, {}, 82, ""},
};

constexpr const Currency* findCurrency(ePOINT point)
{
    for (const Currency& currency : currencies)
        if (currency.point == point) return &currency;
    return nullptr;
}

/// Returns the currency of a price type; null if there is none, as for real money.
constexpr const Currency* findCurrency(eSHOP_PRICE_TYPE priceType)
{
    for (const Currency& currency : currencies)
        if (+priceType != 0 && currency.priceType == priceType) return &currency;
    return nullptr;
}

// ---- Item types that stand for a currency

constexpr eREWARDTYPE rewardType(eITEMTYPE type)
{
    switch (type) {
    case eITEMTYPE::ITEMTYPE_EXP: return eREWARDTYPE::REWARDTYPE_EXP;
    case eITEMTYPE::ITEMTYPE_GOLD: return eREWARDTYPE::REWARDTYPE_GOLD;
    case eITEMTYPE::ITEMTYPE_RUBY: return eREWARDTYPE::REWARDTYPE_RUBY;
    case eITEMTYPE::ITEMTYPE_CASH: return eREWARDTYPE::REWARDTYPE_CASH;
    case eITEMTYPE::ITEMTYPE_SOCIALPOINT: return eREWARDTYPE::REWARDTYPE_SOCIALPOINT;
    case eITEMTYPE::ITEMTYPE_SKILLPOINT: return eREWARDTYPE::REWARDTYPE_SKILLPOINT;
    default: return eREWARDTYPE::REWARDTYPE_ITEM;
    }
}

/// Returns a pointer to the points in `record` that an item type stands for, such as guild points. Null for unsupported types,
/// including those that rewardType() covers.
template <class Record> constexpr auto eventPoint(Record& record, eITEMTYPE type) -> decltype(&record.nPoint[0])
{
    switch (type) {
    case eITEMTYPE::ITEMTYPE_MUNPA_POINT: return &record.nPoint[+ePOINT::MUNPAPOINT];
    case eITEMTYPE::ITEMTYPE_MUNPA_GOLD: return &record.nPoint[+ePOINT::MUNPAGOLD];
    case eITEMTYPE::ITEMTYPE_ROULETTEPOINT: return &record.nPoint[+ePOINT::ROULETTEPOINT];
    case eITEMTYPE::ITEMTYPE_ROULETTEPOINT2: return &record.nPoint[+ePOINT::ROULETTEPOINT2];
    case eITEMTYPE::ITEMTYPE_LUCKY_COIN: return &record.nPoint[+ePOINT::LUCKYCOIN];
    case eITEMTYPE::ITEMTYPE_SEASONPASS: return &record.nPoint[+ePOINT::SEASONPASS];
    case eITEMTYPE::ITEMTYPE_DAILY_POINT: return &record.nQuestCount[+eQUESTCOUNT::QUESTCOUNT_DAILY_POINT];
    default: return nullptr;
    }
}

/// Whether an item type stands for one of the currencies or points that rewardType() and eventPoint() cover.
template <class Record> constexpr bool isCurrency(const Record& record, eITEMTYPE type)
{
    return rewardType(type) != eREWARDTYPE::REWARDTYPE_ITEM || eventPoint(record, type);
}
