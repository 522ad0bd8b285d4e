#pragma once

// Items and related records: rewards, auras, effects, skills, shops, mail.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

/// A stone in a socket of an item or treasure.
struct _STONE_DATA
{
    int32_t nItemID = 0;
    int32_t nLevel = 0;
    int32_t nExp = 0;
    _DATETIME dtExpireTime;

    FIELDS(nItemID, nLevel, nExp, dtExpireTime)
};

/// An item, for example in the inventory or in a reward.
struct _ITEM_DATA
{
    int32_t nSerial = 0; // the record contains an item only if this is above 0, and id and count are not 0
    int32_t nItemID = 0;
    int32_t nCount = 0;
    int32_t nExp = 0;
    int32_t nLevel = 0;
    int32_t nEnchant = 0;
    int32_t nPropertyLevel = 0;
    int32_t nPropertyRate = 0;
    std::array<int32_t, 5> nRandomAbility{};
    std::array<_STONE_DATA, 4> StoneData;
    int32_t nLock = 0;
    int32_t nTranscend = 0;
    _DATETIME dtExpireTime; // expiry of an item with a time limit

    FIELDS(nSerial, nItemID, nCount, nExp, nLevel, nEnchant, nPropertyLevel, nPropertyRate, nRandomAbility, StoneData,
           nLock, nTranscend, dtExpireTime)
};

/// A reward: points, currencies, items.
struct _REWARD_DATA
{
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{}; // amounts
    std::array<_ITEM_DATA, 10> ItemData;

    FIELDS(nPoint, ItemData)
};

/// A buff or debuff on a creature.
struct _AURA_DATA
{
    int32_t nAuraID = 0;
    int32_t nAuraValue = 0;
    int32_t nSkillID = 0; // skill that caused the aura
    _DATETIME DateTime;   // expiry

    FIELDS(nAuraID, nAuraValue, nSkillID, DateTime)
};

/// An appearance effect that a player owns.
struct _EFFECT_DATA
{
    int32_t nSerial = 0;
    int32_t nEffectID = 0;
    _DATETIME DateTime; // expiry

    FIELDS(nSerial, nEffectID, DateTime)
};

struct _SKILL_DATA
{
    int32_t nSkillID = 0;
    int32_t nCoolTime = 0;

    FIELDS(nSkillID, nCoolTime)
};

struct _PASSIVE_DATA
{
    int32_t nPassiveID = 0;

    FIELDS(nPassiveID)
};

struct _ADVENTURE_REWARD_INFO
{
    int32_t nRewardID = 0;
    int32_t nCount = 0;

    FIELDS(nRewardID, nCount)
};

struct _SEASON_PASS_REWARD
{
    int32_t nType = 0;
    int32_t nItemID = 0;
    int32_t nCount = 0;

    FIELDS(nType, nItemID, nCount)
};

struct _LIMIT_GACHA
{
    int32_t nID = 0;
    int32_t nCount = 0;

    FIELDS(nID, nCount)
};

/// The player's purchases of an offer with a purchase limit.
struct _SHOP_DATA
{
    int32_t nShopID = 0;
    _DATETIME dtBuyTime;
    int32_t nCount = 0;
    int32_t nType = 0;

    FIELDS(nShopID, dtBuyTime, nCount, nType)
};

/// A buff or refund that is part of a purchase.
struct _SHOP_REWARD_DATA
{
    int32_t nID = 0;
    eSHOP_REWARD_TYPE eType{};
    int32_t nCount = 0;
    _DATETIME dtBuyTime;
    _DATETIME dtGetTime;

    FIELDS(nID, eType, nCount, dtBuyTime, dtGetTime)
};

/// An offer of the lucky shop.
struct _LUCKY_SHOP_INFO
{
    int32_t nShopID = 0;
    int32_t nItemID = 0;
    int32_t nCount = 0;
    int32_t nPriceValue = 0;

    FIELDS(nShopID, nItemID, nCount, nPriceValue)
};

/// The current offers of the lucky shop for the player.
struct _LUCKY_SHOP_DATA
{
    std::array<_LUCKY_SHOP_INFO, 200> LuckyShopInfo;
    _DATETIME dtSetTime; // creation time of the offers

    FIELDS(LuckyShopInfo, dtSetTime)
};

/// The discount of an offer.
struct _SALE_SHOP_SALEDATA
{
    int32_t nShopID = 0;
    int32_t nSaleValue = 0;

    FIELDS(nShopID, nSaleValue)
};

/// A sale: a period with discounts.
struct _SALE_SHOP_INFO
{
    int32_t nSaleID = 0;
    int32_t nActive = 0; // 1: active
    _DATETIME dtStartTime;
    _DATETIME dtExpireTime;
    std::array<_SALE_SHOP_SALEDATA, 20> m_SaleShop;
    int32_t nVersion = 0;

    FIELDS(nSaleID, nActive, dtStartTime, dtExpireTime, m_SaleShop, nVersion)
};

struct _AUCTION_DATA
{
    int32_t nAuctionID = 0;
    int32_t nAuctionState = 0;
    int32_t nPlayerID = 0;
    int32_t nItemID = 0;
    int32_t nSellPrice = 0;
    int32_t nSellCount = 0;
    int32_t nBuyCount = 0;
    int32_t nSerial = 0;
    std::array<int32_t, 5> nRandomAbility{};

    FIELDS(nAuctionID, nAuctionState, nPlayerID, nItemID, nSellPrice, nSellCount, nBuyCount, nSerial, nRandomAbility)
};

struct _MAIL_DATA
{
    uint32_t dwMailID = 0;
    int32_t nState = 0;
    eREWARDTYPE eRewardType{}; // attachment, with the next two fields
    int32_t nItemID = 0;
    int32_t nCount = 0;
    FixedText<1024> szTitle;
    uint32_t dwSenderID = 0;

    FIELDS(dwMailID, nState, eRewardType, nItemID, nCount, szTitle, dwSenderID)
};

/// An event with bonuses for players in a range of levels.
struct _BONUS_EVENT_DATA
{
    _DATETIME StartTime;
    _DATETIME EndTime;
    float fBonusExp = 0;
    float fBonusGold = 0;
    float fBonusDrop = 0;
    int32_t nMinLevel = 0;
    int32_t nMaxLevel = 0;

    FIELDS(StartTime, EndTime, fBonusExp, fBonusGold, fBonusDrop, nMinLevel, nMaxLevel)
};
