#pragma once

// What the smithy does with items.

#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

#include <functional>

/// One enchant step of equipment: success probability per item grade, sacrifice and protection items, gold
/// and the ability rate the step gives.
struct _TABLE_ENCHANT
{
    int32_t dwID = 0;
    Term szItemName;
    int32_t dwtype = 0;              // enchant kind
    Entries<int32_t> dwitem_id;      // sacrifice item ids
    Entries<int32_t> dwvalue;        // quantity needed of the sacrifice item at the same position
    int32_t dwgold = 0;              // gold cost
    int32_t dwprobabilityd = 0;      // success probability for grade 1 (D), in ten-thousandths
    int32_t dwprobabilityc = 0;      // for grade 2 (C)
    int32_t dwprobabilityb = 0;      // for grade 3 (B)
    int32_t dwprobabilitya = 0;      // for grade 4 (A)
    int32_t dwprobabilitys = 0;      // for grade 5 (S)
    int32_t dwprobabilitysr = 0;     // for grade 6 (SR)
    int32_t dwprobabilityur = 0;     // for grade 7 (UR)
    Entries<int32_t> dwdefense_item; // protection item ids
    int32_t dwenchant_value = 0;     // ability rate of the step, in ten-thousandths
    uint32_t dwdown_1 = 0;           // first fall-back value on failure
    uint32_t dwdown_2 = 0;           // second fall-back value
    uint32_t dwdown_3 = 0;           // third fall-back value

    /// How much of a sacrifice item the step needs; 0 of any other.
    int32_t GetNeedQuantity(int32_t itemID) const;
    bool IsSacrificeItem(int32_t itemID) const;
    bool IsSacrificeItem(int32_t itemID, int32_t quantity) const; // and whether this is enough
    /// Whether it is a protection item, from this position on.
    bool IsDefenseItem(int32_t itemID, size_t startIndex) const;

    FIELDS(dwID, szItemName, dwtype, dwitem_id, dwvalue, dwgold, dwprobabilityd, dwprobabilityc, dwprobabilityb,
           dwprobabilitya, dwprobabilitys, dwprobabilitysr, dwprobabilityur, dwdefense_item, dwenchant_value, dwdown_1,
           dwdown_2, dwdown_3)
};

/// Materials and gold of an equipment evolution.
struct _TABLE_EVOLUTION
{
    uint32_t dwID = 0;
    Term szName;
    uint32_t dwenchant = 0;     // enchant required
    uint32_t dwlevel = 0;       // level required
    Entries<uint32_t> dwitemID; // material item ids; 0 = empty
    Entries<uint32_t> value;    // count needed of the material at the same position
    uint32_t dwGold = 0;        // gold cost

    /// How much of a material is needed; 0 of any other.
    int32_t GetItemCount(int32_t itemID) const;
    /// callback(item, count) for each material.
    void GetItem(const std::function<void(int32_t item, int32_t count)>& callback) const;

    FIELDS(dwID, szName, dwenchant, dwlevel, dwitemID, value, dwGold)
};

/// By stone level: the same layout as _TABLE_ITEM_LEVEL, used for attribute stones (item type 22).
struct _TABLE_STONE_LEVEL
{
    uint32_t dwID = 0;
    // experience for a stone of grade 1 to 7
    uint32_t dwgrade1 = 0, dwgrade2 = 0, dwgrade3 = 0, dwgrade4 = 0, dwgrade5 = 0, dwgrade6 = 0, dwgrade7 = 0;
    uint32_t dwenchant_value = 0; // ability rate of the level, in ten-thousandths

    FIELDS(dwID, dwgrade1, dwgrade2, dwgrade3, dwgrade4, dwgrade5, dwgrade6, dwgrade7, dwenchant_value)
};

/// Stone evolution step.
struct _TABLE_STONE_EVOLUTION
{
    uint32_t dwID = 0;
    Term szName;
    uint32_t dwlevel = 0; // level required
    uint32_t dwGold = 0;  // gold cost

    FIELDS(dwID, szName, dwlevel, dwGold)
};

/// By transcendence step (the item's current step + 1): gold of a transcendence.
struct _TABLE_TRANSCENDENCE
{
    uint32_t dwID = 0;
    uint32_t dwgold = 0; // gold cost of reaching the step

    FIELDS(dwID, dwgold)
};

/// Abilities of an item property level and of set bonuses; readers use only the non-zero values.
struct _TABLE_PROPERTY_ABILITY : AbilityRow
{
};

/// By item grade: property enchant rates by the grade of the sacrificed item, and gold by enchant.
struct _TABLE_PROPERTY_ENCHANT
{
    uint32_t dwID = 0;
    Entries<int32_t, 7> dwPropertyRate; // property rate for sacrifice grade g in entry g, in hundredths
    Entries<int32_t, 7> dwAddRate;      // additional rate for sacrifice grade g in entry g, in hundredths
    Entries<int32_t, 7> dwReqGold;      // gold for reaching enchant e in entry e

    FIELDS(dwID, dwPropertyRate, dwAddRate, dwReqGold)
};

/// By an item's dwitem_Property_Ab_Id + property level − 1: names and group of an item property.
struct _TABLE_PROPERTY_GROUP
{
    uint32_t dwID = 0;
    Term szSkillName;
    Term szName;
    uint32_t dwProperty_group = 0;
    uint32_t dwProperty_Ab = 0; // ability row (_TABLE_PROPERTY_ABILITY)

    std::string SkillName() const { return szSkillName.text(); }
    std::string Name() const { return szName.text(); }

    FIELDS(dwID, szSkillName, szName, dwProperty_group, dwProperty_Ab)
};

/// Break-down results: three groups of probability, item and count columns, and the gold price; the members
/// carry the table's column names as they are, so the grouping of the names is irregular.
struct _TABLE_DESTRUCTION
{
    uint32_t dwID = 0;
    uint32_t dwProbability_1 = 0, dwItemId1_1 = 0, dwValue1_1 = 0, dwItemId1_2 = 0, dwValue1_2 = 0, dwItemId1_3 = 0,
             dwValue1_3 = 0, dwItemId1_4 = 0, dwProbability1_4 = 0;
    uint32_t dwItemId2 = 0, dwValue2_1 = 0, dwItemId2_1 = 0, dwValue2_2 = 0, dwItemId2_2 = 0, dwValue2_3 = 0,
             dwItemId2_3 = 0, dwValue2_4 = 0, dwItemId2_4 = 0;
    uint32_t dwItemId3 = 0, dwValue3_1 = 0, dwItemId3_1 = 0, dwValue3_2 = 0, dwItemId3_2 = 0, dwValue3_3 = 0,
             dwItemId3_3 = 0, dwValue3_4 = 0, dwItemId3_4 = 0;
    uint32_t dwgold = 0; // gold price of the break-down

    FIELDS(dwID, dwProbability_1, dwItemId1_1, dwValue1_1, dwItemId1_2, dwValue1_2, dwItemId1_3, dwValue1_3,
           dwItemId1_4, dwProbability1_4, dwItemId2, dwValue2_1, dwItemId2_1, dwValue2_2, dwItemId2_2, dwValue2_3,
           dwItemId2_3, dwValue2_4, dwItemId2_4, dwItemId3, dwValue3_1, dwItemId3_1, dwValue3_2, dwItemId3_2,
           dwValue3_3, dwItemId3_3, dwValue3_4, dwItemId3_4, dwgold)
};

/// Crafting recipes: result, gold, probability and up to six materials.
struct _TABLE_ITEM_COMBINE
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    int32_t dwitem_type = 0; // kind of item made
    // job group of the recipe; the crafting window makes one tab per distinct value and lists a tab's recipes
    // by "dwjob_type == {0} and dwServiceStep <= {1}"
    int32_t dwjob_type = 0;
    int32_t item_id = 0;               // item made
    int32_t dwgold = 0;                // gold cost
    int32_t dwprobability = 0;         // success probability
    Entries<int32_t, 6> materialID;    // material item ids
    Entries<int32_t, 6> materialValue; // material counts

    FIELDS(dwID, dwServiceStep, dwitem_type, dwjob_type, item_id, dwgold, dwprobability, materialID, materialValue)
    static constexpr ColumnName columnNames[] = {{"materialID.#", "dwmaterial_id#"}, {"materialValue.#", "dwvalue#"}};
};
