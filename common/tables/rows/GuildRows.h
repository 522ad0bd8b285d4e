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
    int32_t dwguildexp = 0;    // experience of the level
    int32_t dwPoint = 0;       // guild points needed to level up
    int32_t dwGold = 0;        // guild gold needed to level up
    // storage reward value of the level (the storage window uses 50 if the row is missing)
    int32_t dwReward = 0;

    FIELDS(dwID, dwguildLevel, dwguildpeople, dwguildexp, dwPoint, dwGold, dwReward)
};

/// Guild skill levels: requirements and costs.
struct _TABLE_GUILDBOOK
{
    uint32_t dwID = 0;
    int32_t dwReqLevel = 0; // guild level needed
    int32_t dwSkillGroup = 0;
    int32_t dwReqSkill = 0;        // prerequisite skill
    int32_t dwguild_passiveId = 0; // guild passive row (_TABLE_GUILDPASSIVE)
    int32_t dwSkillLevel = 0;
    int32_t dwPoint = 0; // guild points needed
    int32_t dwGold = 0;  // guild gold needed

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
    int32_t dwreq_guild_gold = 0; // guild gold cost

    std::string PassiveName() const { return szPassiveName.text(); }
    std::string Description() const { return szDescription.text(); }

    FIELDS(dwID, szPassiveName, szDescription, dwIcon_index, dwability_Id1, dwprobability_type, dwprobability,
           dwtarger_type, dwaura_Id1, dwaura_value1, dwaura_time, dwreq_guild_gold)
};

/// Rewards for guild attendance, by the number of members that checked in on the previous day.
struct _TABLE_GUILDREWARD
{
    uint32_t dwID = 0;
    int32_t dwguildpeople = 0; // largest attendance of the band
    int32_t dwguild_Point = 0; // guild points granted
    int32_t dwGold = 0;        // guild gold granted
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
    int32_t dwGuildType = 0; // side (team) for which the offer is
    int32_t dwShow = 0;      // 1 = listed
    // buyer kind: 0 and 1 are offered (0 with a price), 2 and above are not
    int32_t dwBuyerType = 0;
    int32_t dwPriceValue = 0;
    int32_t dwCreatureID = 0;
    int32_t dwNextCreatureID = 0; // creature that the purchase puts in place of dwCreatureID
    int32_t dwSkilIID = 0;
    // skill that the purchase gives in place of dwSkilIID; AuraGroup() returns the ability group of its first aura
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
    int32_t dwTag = 0;     // label of the offer
    int32_t dwVisible = 0; // listed flag
    int32_t dwTabMain = 0;
    int32_t dwTabSub = 0;
    Term szName;
    Term dwDescription;
    int32_t dwIcon = 0;
    int32_t dwItemID = 0;    // item sold
    int32_t dwBuyCount = 0;  // count sold
    int32_t dwBuyer = 0;     // permitted buyers
    int32_t dwPriceType = 0; // price currency
    int32_t dwPriceValue = 0;
    int32_t dwToSend = 0;      // destination of the items; 2 = the guild storage
    int32_t dwMunpaLV = 0;     // guild level needed
    int32_t dwLimitGoods = 0;  // purchase limit
    int32_t dwLimitTarget = 0; // subject of the limit (player or guild)
    eLIMITTYPE dwTerm{};       // limit period (eLIMITTYPE); 0 = no period
    int32_t dwTermCount = 0;   // purchases per period
    int32_t dwTermTime = 0;    // period time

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
    int32_t dwGuildLevel = 0;  // guild level needed
    int32_t dwExp = 0;         // guild experience granted
    int32_t dwAdvisePower = 0; // recommended power
    int32_t dwCreatureID = 0;  // boss creature
    Term szSkillInfo;
    Entries<ConsumeData, 2> _ConsumeData; // costs: item, count and weight
    Entries<int32_t, 5> OpenClock;        // opening hours
    int32_t dwCloseTime_01 = 0;           // closing time in minutes
    int32_t dwPlayTime_01 = 0;            // play time in minutes
    int32_t dwAddInvenSlot = 0;           // inventory slots added
    // rewards for the guild (item, count); entries with an item of 0 are not shown
    Entries<RewardData, 2> _RewardGuild;
    Entries<RewardData, 3> RewardIndividual; // rewards for each member (item, count)
    Entries<int32_t, 3> StoreProduct;        // unlocked offers of the guild shop
    int32_t dwguildpeople = 0;               // members needed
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
    int32_t dwAdminGroup = 0;   // keeper group
    int32_t dwGrade = 0;        // 1-based keeper grade
    int32_t dwResetAdminID = 0; // keeper to which the setting falls back
    int32_t dwConsumeValue = 0; // guild gold cost
    int32_t dwBenefit = 0;
    int32_t dwCreatureID = 0; // creature that represents the keeper
    int32_t dwDay = 0;        // day of the week on which keepers change, from 0 for Sunday
    int32_t dwTime = 0;       // hour of the day at which keepers change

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
    int32_t dwConSumeValue = 0; // guild gold cost
    int32_t dwTime = 0;         // duration
    // visitors since the fire was lit, aura row and aura value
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
    float fRemoveTime = 0;  // time until the food is removed
    int32_t dwHoldTime = 0; // holding time
    int32_t dwCount = 0;    // servings
    int32_t dwCountStack = 0;
    int32_t dwConSumeValue = 0;  // guild gold cost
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
    int32_t dwConsumeValue = 0;    // guild gold cost of reaching this level
    int32_t dwNextAgitLevel = 0;   // next level; below 1 = highest level

    FIELDS(dwID, dwAgitExp, dwCheckGuildLevel, dwConsumeValue, dwNextAgitLevel)
};

/// Potion recipes of guild manors, with the ingredients and the required grade of the keeper.
struct _TABLE_AGIT_POTION
{
    int32_t dwID = 0;
    Term szPotionName;
    int32_t dwPotionGroup = 0;   // 1-based potion group
    int32_t dwAdminGrade = 0;    // required keeper grade
    int32_t dwPotion = 0;        // potion item made
    int32_t dwConSumeValue = 0;  // guild gold cost per potion (multiplied by the amount made)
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
    int32_t dwConSumeValue01 = 0;  // guild points cost of reaching this level
    int32_t dwConSumeValue02 = 0;  // guild gold cost of reaching this level
    int32_t dwNextSymbolLevel = 0; // next level; below 1 = highest level

    FIELDS(dwID, dwCreatureID, dwAuraID, dwAuraValue, dwAuraTime, dwCheckAgitLevel, dwConSumeValue01, dwConSumeValue02,
           dwNextSymbolLevel)
};
