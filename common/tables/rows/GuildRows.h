#pragma once

// Guilds and guild manors.

#include "net/protocol/Enums.h"
#include "tables/rows/Row.h"

/// Guild levels: experience, and the price of the next level in points and gold.
struct _TABLE_GUILD
{
    uint32_t dwID = 0;
    int32_t dwguildLevel = 0;
    int32_t dwguildpeople = 0; // unused: mostMunpaMembers is the limit for all levels
    int32_t dwguildexp = 0;    // guild experience that fills the progress bar; the next level does not require it
    int32_t dwPoint = 0;       // price of the next level in the guild's points
    int32_t dwGold = 0;        // price of the next level in the guild's gold
    int32_t dwReward = 0;      // number of gifts from the guild storage that a member can get in a week

    FIELDS(dwID, dwguildLevel, dwguildpeople, dwguildexp, dwPoint, dwGold, dwReward)
};

/// Guild skill levels: requirements and costs.
struct _TABLE_GUILDBOOK
{
    uint32_t dwID = 0;
    int32_t dwReqLevel = 0; // guild level needed
    int32_t dwSkillGroup = 0;
    int32_t dwReqSkill = 0;        // previous level of the skill; 0 = none
    int32_t dwguild_passiveId = 0; // guild passive row (_TABLE_GUILDPASSIVE)
    int32_t dwSkillLevel = 0;
    int32_t dwPoint = 0; // price in the guild's points
    int32_t dwGold = 0;  // price in the guild's gold

    FIELDS(dwID, dwReqLevel, dwSkillGroup, dwReqSkill, dwguild_passiveId, dwSkillLevel, dwPoint, dwGold)
};

/// Buffs of guild skills, with their names, icons and prices.
struct _TABLE_GUILDPASSIVE
{
    uint32_t dwID = 0;
    Term szPassiveName;
    Term szDescription;
    int32_t dwIcon_index = 0;
    int32_t dwability_Id1 = 0;
    int32_t dwprobability_type = 0;
    int32_t dwprobability = 0;
    int32_t dwtarger_type = 0;
    int32_t dwaura_Id1 = 0;
    int32_t dwaura_value1 = 0;
    float dwaura_time = 0;
    int32_t dwreq_guild_gold = 0; // price in the player's guild coins

    std::string PassiveName() const { return szPassiveName.text(); }
    std::string Description() const { return szDescription.text(); }

    FIELDS(dwID, szPassiveName, szDescription, dwIcon_index, dwability_Id1, dwprobability_type, dwprobability,
           dwtarger_type, dwaura_Id1, dwaura_value1, dwaura_time, dwreq_guild_gold)
};

/// Rewards for guild attendance, by the number of members that checked in on the previous day.
struct _TABLE_GUILDREWARD
{
    uint32_t dwID = 0;
    int32_t dwguildpeople = 0; // highest attendance for this reward
    int32_t dwguild_Point = 0; // merit (ePOINT::MUNPAPOINT) for the player
    int32_t dwGold = 0;        // guild coins (ePOINT::MUNPAGOLD) for the player
    int32_t dwReward = 0;

    FIELDS(dwID, dwguildpeople, dwguild_Point, dwGold, dwReward)
};

/// Offers of the guild war shop: stronger guards and buffs.
struct _TABLE_GUILDWAR
{
    int32_t dwID = 0;
    Term szName;
    Term dwDescription;
    int32_t dwIconID = 0;
    int32_t dwGuildType = 0; // side that can buy the offer, 1 or 2
    int32_t dwShow = 0;      // 1 = first level of a buff
    // 0 = paid with the player's own points; 1 = with the guild's points, by its master; others are not offered
    int32_t dwBuyerType = 0;
    int32_t dwPriceValue = 0;
    int32_t dwCreatureID = 0;
    int32_t dwNextCreatureID = 0; // guard that the purchase puts in place of each dwCreatureID
    int32_t dwSkilIID = 0;
    // skill whose buffs replace those of dwSkilIID; 0 = the offer is for stronger guards
    int32_t dwNextSkilIID = 0;

    std::string Name() const { return szName.text(); }
    std::string Description() const { return dwDescription.text(); }

    /// Returns the ability group of the first aura of dwNextSkilIID, or 0.
    int32_t AuraGroup() const;

    FIELDS(dwID, szName, dwDescription, dwIconID, dwGuildType, dwShow, dwBuyerType, dwPriceValue, dwCreatureID,
           dwNextCreatureID, dwSkilIID, dwNextSkilIID)
};

/// Offers of the guild shop.
struct _TABLE_GUILD_STORE
{
    uint32_t dwID = 0;
    int32_t dwTag = 0;     // label of the offer: 1 popular; 2 sale; 3 new; 4 limited
    int32_t dwVisible = 0; // 1 = listed
    int32_t dwTabMain = 0;
    int32_t dwTabSub = 0;
    Term szName;
    Term dwDescription;
    int32_t dwIcon = 0;
    int32_t dwItemID = 0;    // item sold
    int32_t dwBuyCount = 0;  // item count of a purchase
    int32_t dwBuyer = 0;     // 1 = only for the master, or for the elders if the master is an NPC
    int32_t dwPriceType = 0; // currency (eSHOP_PRICE_TYPE)
    int32_t dwPriceValue = 0;
    int32_t dwToSend = 0;      // destination of the items; 2 = the guild storage
    int32_t dwMunpaLV = 0;     // guild level needed
    int32_t dwLimitGoods = 0;  // unused
    int32_t dwLimitTarget = 0; // unused
    eLIMITTYPE dwTerm{};       // period of the purchase limit; eLIMITTYPE_NONE = no limit
    int32_t dwTermCount = 0;   // purchases that a player can make in the period
    int32_t dwTermTime = 0;    // length of the period in minutes, for eLIMITTYPE_MINUTE

    std::string Name() const { return szName.text(); }
    std::string Description() const { return dwDescription.text(); }

    FIELDS(dwID, dwTag, dwVisible, dwTabMain, dwTabSub, szName, dwDescription, dwIcon, dwItemID, dwBuyCount, dwBuyer,
           dwPriceType, dwPriceValue, dwToSend, dwMunpaLV, dwLimitGoods, dwLimitTarget, dwTerm, dwTermCount, dwTermTime)
};

/// Levels of the guild dungeon, with the boss, the opening hours and the rewards.
struct _TABLE_GUILD_DUNGEON
{
    struct ConsumeData
    {
        int32_t dwConsume = 0, dwConsumeCount = 0, dwConsumeWeight = 0;

        /// Returns the price of additional time after `nChargeCount` purchases.
        int32_t Price(int32_t nChargeCount) const;

        FIELDS(dwConsume, dwConsumeCount, dwConsumeWeight)
    };

    struct RewardData
    {
        int32_t dwReward = 0, dwRewardCount = 0;
        FIELDS(dwReward, dwRewardCount)
    };

    int32_t dwID = 0;
    int32_t dwNextStep = 0;
    int32_t dwGuildLevel = 0;  // unused
    int32_t dwExp = 0;         // guild experience granted
    int32_t dwAdvisePower = 0; // recommended power, only displayed
    int32_t dwCreatureID = 0;  // boss creature
    Term szSkillInfo;
    Entries<ConsumeData, 2> _ConsumeData; // price of more time: entry 1 in guild coins, entry 2 in rubies
    Entries<int32_t, 5> OpenClock;        // hours of the day at which the dungeon opens
    int32_t dwCloseTime_01 = 0;           // minutes from the opening until the dungeon closes
    int32_t dwPlayTime_01 = 0;            // minutes that a member can fight in a day; must match dwPlayTime of the zone
    int32_t dwAddInvenSlot = 0;           // unused
    Entries<RewardData, 2> _RewardGuild;  // rewards for the guild storage (item, count); item 0 = none
    Entries<RewardData, 3> RewardIndividual; // rewards for each member (item, count)
    Entries<int32_t, 3> StoreProduct;        // items of the guild shop that the window recommends
    int32_t dwguildpeople = 0;               // unused
    int32_t dwReward = 0;

    std::string SkillInfo() const { return szSkillInfo.text(); }
    /// Returns the start of the current opening period, or else of the next one, in seconds since midnight. 86400 or more:
    /// tomorrow.
    int32_t Opening(int32_t secondOfDay) const;

    FIELDS(dwID, dwNextStep, dwGuildLevel, dwExp, dwAdvisePower, dwCreatureID, szSkillInfo, _ConsumeData, OpenClock,
           dwCloseTime_01, dwPlayTime_01, dwAddInvenSlot, _RewardGuild, RewardIndividual, StoreProduct, dwguildpeople,
           dwReward)
    static constexpr ColumnName columnNames[] = {{"_ConsumeData.#.dwConsume", "dwConsume_0#"},
                                                 {"_ConsumeData.#.dwConsumeCount", "dwConsume_0#_Count"},
                                                 {"_ConsumeData.#.dwConsumeWeight", "dwConsume_0#_Weight"},
                                                 {"OpenClock.#", "dwOpenClock_0#"},
                                                 {"_RewardGuild.#.dwReward", "dwRewardGuild_0#"},
                                                 {"_RewardGuild.#.dwRewardCount", "dwRewardGuild_0#_Count"},
                                                 {"RewardIndividual.#.dwReward", "dwRewardIndividual_0#"},
                                                 {"RewardIndividual.#.dwRewardCount", "dwRewardIndividual_0#_Count"},
                                                 {"StoreProduct.#", "dwStoreProduct_0#"}};
};

/// Keepers of guild manors: NPCs that a guild hires.
struct _TABLE_AGIT_ADMIN
{
    int32_t dwID = 0;
    Term szAdmin;
    int32_t dwAdminGroup = 0;   // 1 = steward; 2 = cook; 3 = brewer
    int32_t dwGrade = 0;        // grade, from 1 to 3
    int32_t dwResetAdminID = 0; // keeper that replaces this one if the guild cannot pay
    int32_t dwConsumeValue = 0; // price for a week in the guild's gold
    int32_t dwBenefit = 0;
    int32_t dwCreatureID = 0; // creature that represents the keeper
    // day (0 = Sunday) and hour of the weekly change; the row of the present steward applies to all keepers
    int32_t dwDay = 0;
    int32_t dwTime = 0;

    std::string Admin() const { return szAdmin.text(); }

    FIELDS(dwID, szAdmin, dwAdminGroup, dwGrade, dwResetAdminID, dwConsumeValue, dwBenefit, dwCreatureID, dwDay, dwTime)
};

/// Manor bonfire: cost, duration, and auras by number of visitors.
struct _TABLE_AGIT_FIRE
{
    struct _PersonInfo
    {
        int32_t _dwPersons = 0, _dwPersonsAuraID = 0, _dwPersonsAuraValue = 0;
        FIELDS(_dwPersons, _dwPersonsAuraID, _dwPersonsAuraValue)
    };

    int32_t dwID = 0;
    int32_t dwConSumeValue = 0; // price in the player's guild coins
    int32_t dwTime = 0;         // duration in minutes
    // auras by the minimum number of visitors since the fire was lit, in ascending order
    Entries<_PersonInfo, 6> PersonInfo;

    FIELDS(dwID, dwConSumeValue, dwTime, PersonInfo)
    static constexpr ColumnName columnNames[] = {{"PersonInfo.#._dwPersons", "dwPersons#"},
                                                 {"PersonInfo.#._dwPersonsAuraID", "dwPersons#AuraID"},
                                                 {"PersonInfo.#._dwPersonsAuraValue", "dwPersons#AuraValue"}};
};

/// Manor foods: grade, aura, duration and ingredients.
struct _TABLE_AGIT_FOOD
{
    int32_t dwID = 0;
    Term szFoodName;
    int32_t dwIconID = 0;
    int32_t dwFoodGroup = 0;
    int32_t dwAdminGrade = 0; // required keeper grade
    int32_t dwAuraID = 0;     // aura row the food gives
    int32_t dwAuraValue = 0;
    float fRemoveTime = 0;  // minutes until the dish spoils
    int32_t dwHoldTime = 0; // duration of the aura in minutes
    int32_t dwCount = 0;    // portions that are cooked at a time
    int32_t dwCountStack = 0;
    int32_t dwConSumeValue = 0;  // price in the player's guild coins
    int32_t dwConSumeItem01 = 0; // first ingredient item
    int32_t dwConSumeItem01Value = 0;
    int32_t dwConSumeItem02 = 0; // second ingredient item
    int32_t dwConSumeItem02Value = 0;

    std::string FoodName() const { return szFoodName.text(); }

    FIELDS(dwID, szFoodName, dwIconID, dwFoodGroup, dwAdminGrade, dwAuraID, dwAuraValue, fRemoveTime, dwHoldTime,
           dwCount, dwCountStack, dwConSumeValue, dwConSumeItem01, dwConSumeItem01Value, dwConSumeItem02,
           dwConSumeItem02Value)
};

/// Requirements of manor levels, by level.
struct _TABLE_AGIT_LEVEL
{
    int32_t dwID = 0;
    int32_t dwAgitExp = 0;         // manor experience needed to reach this level
    int32_t dwCheckGuildLevel = 0; // guild level needed to reach this level
    int32_t dwConsumeValue = 0;    // price of this level in the guild's gold
    int32_t dwNextAgitLevel = 0;   // next level; below 1 = highest level

    FIELDS(dwID, dwAgitExp, dwCheckGuildLevel, dwConsumeValue, dwNextAgitLevel)
};

/// Potion recipes of guild manors, with the ingredients and the required grade of the keeper.
struct _TABLE_AGIT_POTION
{
    int32_t dwID = 0;
    Term szPotionName;
    int32_t dwPotionGroup = 0;   // 1 = brewed in the player's inventory; 2 = in the guild storage
    int32_t dwAdminGrade = 0;    // required keeper grade
    int32_t dwPotion = 0;        // potion item made
    int32_t dwConSumeValue = 0;  // price of each potion in the player's guild coins
    int32_t dwConSumeItem01 = 0; // first ingredient item
    int32_t dwConSumeItem01Value = 0;
    int32_t dwConSumeItem02 = 0; // second ingredient item
    int32_t dwConSumeItem02Value = 0;

    FIELDS(dwID, szPotionName, dwPotionGroup, dwAdminGrade, dwPotion, dwConSumeValue, dwConSumeItem01,
           dwConSumeItem01Value, dwConSumeItem02, dwConSumeItem02Value)
};

/// Levels of the guardian bell (symbol) of guild manors, with the bell's model, aura and price.
struct _TABLE_AGIT_SYMBOL
{
    int32_t dwID = 0;
    int32_t dwCreatureID = 0; // creature that represents the symbol
    int32_t dwAuraID = 0;     // aura row of the symbol
    int32_t dwAuraValue = 0;
    int32_t dwAuraTime = 0;
    int32_t dwCheckAgitLevel = 0;  // manor level needed to reach this symbol level
    int32_t dwConSumeValue01 = 0;  // price of this level in the guild's points
    int32_t dwConSumeValue02 = 0;  // price of this level in the guild's gold
    int32_t dwNextSymbolLevel = 0; // next level; below 1 = highest level

    FIELDS(dwID, dwCreatureID, dwAuraID, dwAuraValue, dwAuraTime, dwCheckAgitLevel, dwConSumeValue01, dwConSumeValue02,
           dwNextSymbolLevel)
};
