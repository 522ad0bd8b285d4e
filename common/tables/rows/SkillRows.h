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
    // casting (channelling) type: 0 = no cast time; 1 = cast time; also selects the casting effect
    int32_t nChannelingType = 0;
    int32_t dwChannelingDuration = 0;
    int32_t dwPeriodicType = 0; // 1 = healing over time; only in the single arena
    int32_t dwPeriodicTime = 0;
    int32_t dwPeriodicTick = 0;
    int32_t dwTargetType = 0;
    int32_t dwUseType = 0;
    int32_t dwDistance = 0;      // range in metres; 0 = unlimited
    int32_t dwRangeType = 0;     // area of effect: 0 = none; 1 = quarter circle; 2 = semicircle; 3 = full circle
    int32_t dwRangeValue1_1 = 0; // radius of the area in metres
    int32_t dwRangeValue1_2 = 0; // inner radius, within which only the selected target is hit
    int32_t dwApplyCount1 = 0;   // number of targets besides the selected one, up to 9
    int32_t dwUseTarger = 0;
    int32_t dwUsePattern = 0;   // unused
    int32_t dwUsePatternHP = 0; // unused
    int32_t dwMaxAttackDistance = 0;
    Entries<_AURA_INFO, 5> aura_infos;   // auras the skill applies
    float fDamage = 0;                   // damage factor
    int32_t dwMissile_shooter_index = 0; // unused
    int32_t dwDamageFX_index = 0;        // unused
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
    int32_t dwType = 0;     // unused
    int32_t dwReqLevel = 0; // required character level
    eGRADE dwReqGrade{};    // required character grade
    int32_t dwReqItem = 0;  // skill book that learning consumes; 0 = none
    int32_t dwReqSkill = 0; // prerequisite skill level (row of this table); 0 = none
    int32_t dwSkillGroup = 0;
    int32_t dwSkillID = 0;             // skill row (_TABLE_SKILL, or _TABLE_PASSIVE for skill type 2)
    int32_t dwSkillLevel = 0;          // skill level reached
    int32_t dwPoint = 0;               // price in skill points
    int32_t dwGold = 0;                // price in gold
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
    // material, its count, and currency and amount of the price; only the first entry of each list is used
    Entries<int32_t, 4> dwReqItem;
    Entries<int32_t, 4> dwValue;
    Entries<int32_t, 2> dwPriceType; // 1 = gold; 2 = rubies; 3 = friendship points
    Entries<int32_t, 2> dwPricevalue;
    int32_t dwResult = 0; // skill whose book is the result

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
    uint32_t dw_teacher = 0;       // unused, like TryGetTableTeacherAbility
    uint32_t dw_teacher_group = 0; // unused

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
    int32_t dwFXSlot = 0; // unused
    float fFXSize = 0;    // effect scale (multiplied by the creature's fFxsize)
    // kind of effect, see eAURA_TYPE and content/tables/effects.txt; 0 = only the abilities
    int32_t dwType = 0;
    int32_t dwState = 0;         // unused
    int32_t dwability_Id1 = 0;   // ability row (_TABLE_AURA_ABILITY)
    int32_t dwability_group = 0; // group of similar auras, such as the levels of a buff; 0 = none
    int32_t dwTime_type = 0;     // maximum total duration in seconds; 0 = using it again only restarts the aura
    Term szComment;
    int32_t dwLinkTable = 0;    // 1 = name and icon are in _TABLE_GUILDPASSIVE; 2 = a message announces the aura
    int32_t dwTimeCheck = 0;    // 1 = the remaining time is displayed
    int32_t dwShopbuffGive = 0; // unused
    int32_t dwShopbuffTime = 0; // duration in seconds, if no skill applies the aura
    int32_t dwShopbuffCycle = 0;
    int32_t dwShopBuffItemID = 0;    // unused
    int32_t dwShopBuffItemCount = 0; // unused
    int32_t dwshopmailID = 0;        // unused
    int32_t dwExpNpc = 0;            // unused
    int32_t dwExpPc = 0;             // unused
    int32_t dwGoldNpc = 0;           // unused
    int32_t dwGoldpc = 0;            // unused
    int32_t dwProbability = 0;       // for dwType 704: reduction of the success rate of upgrades, in ten-thousandths
    int32_t dwValue = 0;             // for dwType 703: increase of the success rate of upgrades, in ten-thousandths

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
