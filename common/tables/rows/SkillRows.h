#pragma once

// Skills, passive skills and auras.

#include "net/protocol/Enums.h"
#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

/// Skills, such as attacks and healing. Most passive skills are in _TABLE_PASSIVE instead.
struct _TABLE_SKILL
{
    struct _AURA_INFO
    {
        int32_t dwIndex = 0, fValue = 0, fTime = 0;
        eTARGETTYPE eUseTarget{};
        int32_t nRate = 0;
        FIELDS(dwIndex, fValue, fTime, eUseTarget, nRate)
    };

    int32_t dwID = 0;
    Term szSkillName;
    Term szDescription;
    int32_t dwIcon_index = 0;
    int32_t dwSkillLevel = 0;
    int32_t dwSkillGroup = 0;
    int32_t dwMotion_index = 0; // animation id, sent with the attack
    int32_t dwCoolTime = 0;     // cooldown in seconds
    int32_t dwUseMp = 0;        // mana cost
    eSKILLTYPE dwType{};
    // casting (channelling) type; 1 = channelled, and the value also selects the casting effect
    int32_t nChannelingType = 0;
    int32_t dwChannelingDuration = 0;
    int32_t dwPeriodicType = 0; // type of periodic effect; 1 = damage or healing over time
    int32_t dwPeriodicTime = 0;
    int32_t dwPeriodicTick = 0;
    int32_t dwTargetType = 0;
    int32_t dwUseType = 0;
    int32_t dwDistance = 0;      // use range
    int32_t dwRangeType = 0;     // area shape; 0 = no area
    int32_t dwRangeValue1_1 = 0; // outer range of the area
    int32_t dwRangeValue1_2 = 0; // inner range of the area
    int32_t dwApplyCount1 = 0;   // maximum number of targets (the client limits it to 10)
    int32_t dwUseTarger = 0;
    int32_t dwUsePattern = 0;   // monster use pattern
    int32_t dwUsePatternHP = 0; // health threshold of the use pattern
    int32_t dwMaxAttackDistance = 0;
    Entries<_AURA_INFO, 5> aura_infos;   // auras the skill applies
    float fDamage = 0;                   // damage factor
    int32_t dwMissile_shooter_index = 0; // missile effect
    int32_t dwDamageFX_index = 0;        // hit effect
    mutable eCLASS dwID_Class{};         // class digit of dwID; filled by UpdateIDData, not by a column
    mutable eFACTION dwID_Faction{};     // faction digit of dwID; filled by UpdateIDData
    mutable int32_t dwID_SkillType = 0;  // skill type digit of dwID; filled by UpdateIDData
    mutable int32_t dwID_SkillIndex = 0; // two index digits of dwID; filled by UpdateIDData
    mutable int32_t dwID_SkillLevel = 0; // level digits of dwID; filled by UpdateIDData

    std::string SkillName() const { return szSkillName.text(); }
    std::string Description() const { return szDescription.text(); }

    static constexpr int32_t AURA_COUNT = 5;

    /// Splits dwID into class, faction, skill type, skill and level, with 1, 1, 1, 2 and 2 digits.
    void UpdateIDData() const;
    /// Returns the entry of aura_infos for the aura `dwIndex`; null if there is none.
    const _AURA_INFO* GetAuraInfos(int32_t dwIndex) const;
    /// Returns the aura of the entry `index` in aura_infos; null if there is none.
    const struct _TABLE_AURA* GetAuraTable(size_t index) const;

    FIELDS(dwID, szSkillName, szDescription, dwIcon_index, dwSkillLevel, dwSkillGroup, dwMotion_index, dwCoolTime,
           dwUseMp, dwType, nChannelingType, dwChannelingDuration, dwPeriodicType, dwPeriodicTime, dwPeriodicTick,
           dwTargetType, dwUseType, dwDistance, dwRangeType, dwRangeValue1_1, dwRangeValue1_2, dwApplyCount1,
           dwUseTarger, dwUsePattern, dwUsePatternHP, dwMaxAttackDistance, aura_infos, fDamage, dwMissile_shooter_index,
           dwDamageFX_index)
    static constexpr ColumnName columnNames[] = {{"aura_infos.#.eUseTarget", "aura_UseTarget#"},
                                                 {"aura_infos.#.nRate", "aura_probability#"}};
};

/// Requirements and costs of a skill level. dwCategory consists of class, faction and skill type (see UpdateCategoryData).
struct _TABLE_SKILL_BOOK
{
    int32_t dwID = 0;
    int32_t dwCategory = 0;
    int32_t dwType = 0;     // book kind
    int32_t dwReqLevel = 0; // required character level
    eGRADE dwReqGrade{};    // required character grade
    int32_t dwReqItem = 0;  // required item (one must be owned); 0 = none
    int32_t dwReqSkill = 0; // required skill; 0 = none
    int32_t dwSkillGroup = 0;
    int32_t dwSkillID = 0;             // skill row (_TABLE_SKILL, or _TABLE_PASSIVE for skill type 2)
    int32_t dwSkillLevel = 0;          // skill level reached
    int32_t dwPoint = 0;               // skill points needed
    int32_t dwGold = 0;                // gold needed
    mutable eCLASS dwCategory_Class{}; // class part of dwCategory; filled by UpdateCategoryData
    // faction part; 0 = both factions; filled by UpdateCategoryData
    mutable eFACTION dwCategory_Faction{};
    // skill type part (2 = passive); filled by UpdateCategoryData
    mutable int32_t dwCategory_SkillType = 0;

    /// Splits dwCategory into class, faction and skill type, with 1, 1 and 2 digits.
    void UpdateCategoryData() const;

    FIELDS(dwID, dwCategory, dwType, dwReqLevel, dwReqGrade, dwReqItem, dwReqSkill, dwSkillGroup, dwSkillID,
           dwSkillLevel, dwPoint, dwGold)
};

/// Recipes that combine items into a skill book, with the price.
struct _TABLE_COMBINE
{
    int32_t dwID = 0;
    Term szName;
    int32_t dwCombineType = 0;
    int32_t dwClass = 0;
    Entries<int32_t, 4> dwReqItem;   // required items; entry 1 must be the registered item
    Entries<int32_t, 4> dwValue;     // required count of each required item
    Entries<int32_t, 2> dwPriceType; // price currencies
    Entries<int32_t, 2> dwPricevalue;
    int32_t dwResult = 0; // resulting skill

    std::string Name() const { return szName.text(); }

    FIELDS(dwID, szName, dwCombineType, dwClass, dwReqItem, dwValue, dwPriceType, dwPricevalue, dwResult)
};

struct _TABLE_PASSIVE
{
    uint32_t dwID = 0;
    Term szPassiveName;
    Term szDescription;
    uint32_t dwIcon_index = 0;
    uint32_t dwability_Id1 = 0; // ability row (_TABLE_PASSIVE_ABILITY); 0 = none
    uint32_t dwprobability_type = 0;
    uint32_t dwprobability = 0;
    uint32_t dwtarger_type = 0;
    uint32_t dwaura_Id1 = 0;
    uint32_t dwaura_value1 = 0;
    float dwaura_time = 0;
    uint32_t dw_teacher = 0;       // ability row granted in a master-disciple bond; 0 = none
    uint32_t dw_teacher_group = 0; // master-disciple group

    std::string PassiveName() const { return szPassiveName.text(); }
    std::string Description() const { return szDescription.text(); }

    FIELDS(dwID, szPassiveName, szDescription, dwIcon_index, dwability_Id1, dwprobability_type, dwprobability,
           dwtarger_type, dwaura_Id1, dwaura_value1, dwaura_time, dw_teacher, dw_teacher_group)
};

struct _TABLE_PASSIVE_ABILITY : AbilityRow
{
};

/// Auras: effects on players and creatures, such as buffs, debuffs and healing.
struct _TABLE_AURA
{
    int32_t dwID = 0;
    Term szName;
    int32_t dwIcon_index = 0;
    std::string szFX;     // effect asset; empty or "null" = none
    int32_t dwFXSlot = 0; // effect attachment point
    float fFXSize = 0;    // effect scale (multiplied by the creature's fFxsize)
    // aura type (eAURA_TYPE values such as 401 to 404 heals, 505 experience-drop guard, 1001 shop buff)
    int32_t dwType = 0;
    int32_t dwState = 0;         // state kind (eAURA_STATE)
    int32_t dwability_Id1 = 0;   // ability row (_TABLE_AURA_ABILITY)
    int32_t dwability_group = 0; // ability group (active auras are looked up by group)
    int32_t dwTime_type = 0;     // maximum total duration in seconds; 0 = using it again only restarts the aura
    Term szComment;
    int32_t dwLinkTable = 0;    // 1 = name and icon are in _TABLE_GUILDPASSIVE; 2 = a message announces the aura
    int32_t dwTimeCheck = 0;    // time display kind
    int32_t dwShopbuffGive = 0; // shop buff grant kind
    int32_t dwShopbuffTime = 0; // shop buff duration in seconds
    int32_t dwShopbuffCycle = 0;
    int32_t dwShopBuffItemID = 0;    // item granted by the shop buff
    int32_t dwShopBuffItemCount = 0; // count of that item
    int32_t dwshopmailID = 0;        // mail sent for the shop buff
    int32_t dwExpNpc = 0;            // experience bonus against NPCs
    int32_t dwExpPc = 0;             // experience bonus against players
    int32_t dwGoldNpc = 0;           // gold bonus against NPCs
    int32_t dwGoldpc = 0;            // gold bonus against players
    int32_t dwProbability = 0;       // penalty to the enchant probability
    int32_t dwValue = 0;             // bonus to the enchant probability

    std::string Name() const { return szName.text(); }
    std::string Comment() const { return szComment.text(); }

    FIELDS(dwID, szName, dwIcon_index, szFX, dwFXSlot, fFXSize, dwType, dwState, dwability_Id1, dwability_group,
           dwTime_type, szComment, dwLinkTable, dwTimeCheck, dwShopbuffGive, dwShopbuffTime, dwShopbuffCycle,
           dwShopBuffItemID, dwShopBuffItemCount, dwshopmailID, dwExpNpc, dwExpPc, dwGoldNpc, dwGoldpc, dwProbability,
           dwValue)
};

/// Abilities of an aura.
struct _TABLE_AURA_ABILITY : AbilityRow
{
};
