#pragma once

// Item upgrades: enchanting, evolution, transcendence, properties, crafting.

#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

#include <functional>

/// Enchant steps of equipment: materials, gold cost, success probability by item grade, and ability bonus.
struct _TABLE_ENCHANT
{
    int32_t dwID = 0;
    Term szItemName;
    int32_t dwtype = 0;          // unused
    Entries<int32_t> dwitem_id;  // sacrifice items; the player needs only one of them
    Entries<int32_t> dwvalue;    // quantity needed of the sacrifice item at the same position
    int32_t dwgold = 0;          // gold cost
    int32_t dwprobabilityd = 0;  // success probability for grade 1 (D), in ten-thousandths
    int32_t dwprobabilityc = 0;  // for grade 2 (C)
    int32_t dwprobabilityb = 0;  // for grade 3 (B)
    int32_t dwprobabilitya = 0;  // for grade 4 (A)
    int32_t dwprobabilitys = 0;  // for grade 5 (S)
    int32_t dwprobabilitysr = 0; // for grade 6 (SR)
    int32_t dwprobabilityur = 0; // for grade 7 (UR)
    // entry 1: protection item; further entries: items that raise the success probability
    Entries<int32_t> dwdefense_item;
    int32_t dwenchant_value = 0; // bonus to the item's abilities, in ten-thousandths
    uint32_t dwdown_1 = 0;       // steps lost after a failure without protection
    uint32_t dwdown_2 = 0;       // unused
    uint32_t dwdown_3 = 0;       // unused

    /// Returns the quantity of a sacrifice item that the step needs; 0 for other items.
    int32_t GetNeedQuantity(int32_t itemID) const;
    bool IsSacrificeItem(int32_t itemID) const;
    bool IsSacrificeItem(int32_t itemID, int32_t quantity) const; // whether `quantity` is sufficient, too
    /// Whether the list dwdefense_item contains the item at index `startIndex` or later.
    bool IsDefenseItem(int32_t itemID, size_t startIndex) const;

    FIELDS(dwID, szItemName, dwtype, dwitem_id, dwvalue, dwgold, dwprobabilityd, dwprobabilityc, dwprobabilityb,
           dwprobabilitya, dwprobabilitys, dwprobabilitysr, dwprobabilityur, dwdefense_item, dwenchant_value, dwdown_1,
           dwdown_2, dwdown_3)
};

/// Requirements for evolving equipment to the next grade.
struct _TABLE_EVOLUTION
{
    uint32_t dwID = 0;
    Term szName;
    uint32_t dwenchant = 0;     // enchant required
    uint32_t dwlevel = 0;       // level required
    Entries<uint32_t> dwitemID; // material item ids; 0 = empty
    Entries<uint32_t> value;    // count needed of the material at the same position
    uint32_t dwGold = 0;        // gold cost

    /// Returns how many of the item the evolution needs; 0 if the item is not a material.
    int32_t GetItemCount(int32_t itemID) const;
    /// Calls callback(item, count) for each material.
    void GetItem(const std::function<void(int32_t item, int32_t count)>& callback) const;

    FIELDS(dwID, szName, dwenchant, dwlevel, dwitemID, value, dwGold)
};

/// Levels of attribute stones (item type 22), with the layout of _TABLE_ITEM_LEVEL. The key is the stone level.
struct _TABLE_STONE_LEVEL
{
    uint32_t dwID = 0;
    // total experience at which the next level begins, for grades 1 to 7
    uint32_t dwgrade1 = 0, dwgrade2 = 0, dwgrade3 = 0, dwgrade4 = 0, dwgrade5 = 0, dwgrade6 = 0, dwgrade7 = 0;
    uint32_t dwenchant_value = 0; // bonus to the stone's abilities, in ten-thousandths

    FIELDS(dwID, dwgrade1, dwgrade2, dwgrade3, dwgrade4, dwgrade5, dwgrade6, dwgrade7, dwenchant_value)
};

/// Requirements of evolving a stone.
struct _TABLE_STONE_EVOLUTION
{
    uint32_t dwID = 0;
    Term szName;
    uint32_t dwlevel = 0; // level required
    uint32_t dwGold = 0;  // gold cost

    FIELDS(dwID, szName, dwlevel, dwGold)
};

/// Gold costs of an item's transcendence steps. The key is the step that the item reaches.
struct _TABLE_TRANSCENDENCE
{
    uint32_t dwID = 0;
    uint32_t dwgold = 0; // gold cost of reaching the step

    FIELDS(dwID, dwgold)
};

/// Abilities of item property levels, random options and set bonuses.
struct _TABLE_PROPERTY_ABILITY : AbilityRow
{
};

/// Success rates and gold costs of raising the level of an item's property. The key is the item's grade.
struct _TABLE_PROPERTY_ENCHANT
{
    uint32_t dwID = 0;
    // success rate with material of grade 1 to 7, in hundredths of a percent; 0 = not accepted
    Entries<int32_t, 7> dwPropertyRate;
    // increase of the success rate after each failure, for the same grades and in the same unit
    Entries<int32_t, 7> dwAddRate;
    // gold cost by the present level of the property: entry 1 for levels 0 and 1, entry 2 for level 2, …
    Entries<int32_t, 7> dwReqGold;

    FIELDS(dwID, dwPropertyRate, dwAddRate, dwReqGold)
};

/// Names and group of an item property. The key is the item's dwitem_Property_Ab_Id + property level − 1.
struct _TABLE_PROPERTY_GROUP
{
    uint32_t dwID = 0;
    Term szSkillName;
    Term szName;
    uint32_t dwProperty_group = 0;
    uint32_t dwProperty_Ab = 0; // unused

    std::string SkillName() const { return szSkillName.text(); }
    std::string Name() const { return szName.text(); }

    FIELDS(dwID, szSkillName, szName, dwProperty_group, dwProperty_Ab)
};

/// Results and gold cost of dismantling an item. Member names follow the column names, which are irregular.
struct _TABLE_DESTRUCTION
{
    uint32_t dwID = 0;
    uint32_t dwProbability_1 = 0, dwItemId1_1 = 0, dwValue1_1 = 0, dwItemId1_2 = 0, dwValue1_2 = 0, dwItemId1_3 = 0,
             dwValue1_3 = 0, dwItemId1_4 = 0, dwProbability1_4 = 0;
    uint32_t dwItemId2 = 0, dwValue2_1 = 0, dwItemId2_1 = 0, dwValue2_2 = 0, dwItemId2_2 = 0, dwValue2_3 = 0,
             dwItemId2_3 = 0, dwValue2_4 = 0, dwItemId2_4 = 0;
    uint32_t dwItemId3 = 0, dwValue3_1 = 0, dwItemId3_1 = 0, dwValue3_2 = 0, dwItemId3_2 = 0, dwValue3_3 = 0,
             dwItemId3_3 = 0, dwValue3_4 = 0, dwItemId3_4 = 0;
    uint32_t dwgold = 0; // price in gold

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
    int32_t dwitem_type = 0; // unused
    // tab of the crafting window: 1 equipment; 2 remedies; 3 materials
    int32_t dwjob_type = 0;
    int32_t item_id = 0;               // result
    int32_t dwgold = 0;                // gold cost
    int32_t dwprobability = 0;         // success probability, in ten-thousandths
    Entries<int32_t, 6> materialID;    // material item ids
    Entries<int32_t, 6> materialValue; // material counts

    FIELDS(dwID, dwServiceStep, dwitem_type, dwjob_type, item_id, dwgold, dwprobability, materialID, materialValue)
    static constexpr ColumnName columnNames[] = {{"materialID.#", "dwmaterial_id#"}, {"materialValue.#", "dwvalue#"}};
};
