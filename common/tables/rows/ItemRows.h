#pragma once

// Items and related tables: abilities, levels, icons, effects, packs, sets.

#include "net/protocol/Enums.h"
#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

/// Items, such as equipment, potions and currencies.
struct _TABLE_ITEM
{
    uint32_t dwID = 0; // item id (key)
    Term szItemName;
    std::string hair_mesh;   // hair for men; "0" = none
    std::string hair_mesh_1; // hair for women; "0" = none
    std::string face_mesh;   // unused
    std::string body_mesh;   // body for men; "0" = none
    std::string body_mesh_1; // body for women; "0" = none
    std::string hand_mesh;   // unused
    std::string foots_mesh;  // unused
    std::string hood_mesh;   // unused
    std::string weaponmesh;  // weapon model; "0" = none
    eITEMTYPE dwItemType{};
    eMATERIALTYPE dwmaterialType{};
    uint32_t dwitemDropgroup = 0;  // not 0 = as a roulette prize, the item needs free inventory slots
    uint32_t dwCanEquip = 0;       // unused
    eEQUIPTYPE dwEquipItemType{};  // equipment type; values above 14 are pet and couple equipment
    eWEAPONTYPE dwWeaponType{};    // unused
    uint32_t dwEquipSlot = 0;      // 1-based equipment slot the item occupies
    eMATERIAL dwMaterial{};        // unused
    uint32_t dwCreature_index = 0; // unused
    uint32_t dwIcon_index = 0;     // icon row (_TABLE_ICON)
    uint32_t dwCanUse = 0;         // 1 = usable from the inventory
    uint32_t dwGrade = 0;
    uint32_t dwUseSkillID = 0; // skill whose auras the item applies (_TABLE_SKILL); 0 = none
    uint32_t dwReqgrade = 0;   // required level of a quest scroll; no effect on equipment
    // gender for display and filters: 1 male; 2 female; 3 or 0 both; does not restrict the use;
    // for a quest scroll: its group
    uint32_t dwgender = 0;
    uint32_t dwReqClass = 0; // required class; 0 = any
    // faction for display and filters: 1 order; 2 chaos; 3 or 0 both; does not restrict the use
    uint32_t dwReqjeongsa = 0;
    uint32_t dwItemTypevalue = 0; // parameter of the item type, such as the HP that a potion restores
    // cooldown in seconds; if not 0, all items of the same type share it (see CoolTimeKey)
    uint32_t dwitemcooltime = 0;
    uint32_t dwitemfxid = 0; // weapon effect row (_TABLE_WEAPONFX); 0 = none
    // ability row (_TABLE_ITEM_ABILITY); for a skill book and its pages: the skill; for an enchantment material:
    // increase of the success rate, in ten-thousandths
    uint32_t dwItem_Ability_index = 0;
    uint32_t dwItem_Random_Max = 0; // number of random abilities
    // first possible random ability (_TABLE_PROPERTY_ABILITY); all rows with consecutive ids after it are possible, too
    uint32_t dwItem_Random_Ability_index = 0;
    // property at level 1 (_TABLE_PROPERTY_GROUP, _TABLE_PROPERTY_ABILITY); the next ids are the higher levels
    uint32_t dwitem_Property_Ab_Id = 0;
    uint32_t dwitem_Set_item_Ab_Id = 0; // set row (_TABLE_SET_ITEM_GROUP); 0 = not a set item
    uint32_t dwCanStoreSell = 0;        // 1 = can be sold to the shop
    uint32_t dwPriceType = 0;           // unused
    uint32_t dwSellPriceGold = 0;       // gold that the shop pays for the item
    uint32_t dwBuyPriceGold = 0;        // unused
    uint32_t dwBuyPriceStone = 0;       // unused
    uint32_t dwCanDivide = 0;           // unused
    uint32_t dwMaxOverlapCount = 0;     // stack limit
    uint32_t dwCanUpgrade = 0;          // not 0 = can be enchanted
    uint32_t dwevolutiont_index = 0;    // not 0 = equipment that can evolve into the item with the next id
    uint32_t dwitemcombinegroup = 0;    // unused
    uint32_t dwitemcombineid = 0;
    uint32_t dwitemcombinegold = 0; // gold price of combining another item with this one, which is consumed
    uint32_t dwCanMaterial = 0;     // unused
    // experience that the item gives as material; for ITEMTYPE_GIBO_STONE: maximum that it collects
    uint32_t dwItemexp = 0;
    uint32_t dwUpgradeGold = 0;
    uint32_t dwAuctionGold = 0; // suggested price on the exchange; 0 = not tradable there
    uint32_t dwSlot = 0;        // number of sockets
    Term szItemComment;
    // pack row for pack items (_TABLE_ITEM_PACK_CLASS or _TABLE_ITEM_PACK_LEVEL, by item type)
    uint32_t dwPackLink = 0;
    uint32_t dwdestruction = 0; // break-down row (_TABLE_DESTRUCTION)
    uint32_t dwagitreward = 0;  // 1 = the guild storage can hand the item out as a reward
    uint32_t dwItemPeriod = 0;  // period of a timed item, in minutes; 0 = permanent
    uint32_t dwPassiveUp = 0;   // levels that a costume stone adds to all passive skills
    // transcendence group; transcendence accepts only material of the target's group
    uint32_t dwtranscendenceGroup = 0;
    // group in the equipment book: any item of the group counts as the collected piece
    uint32_t dwbookGroup = 0;

    std::string ItemName() const { return szItemName.text(); }
    std::string ItemComment() const { return szItemComment.text(); }

    /// Returns the key of the item's cooldown. Items with the same key share their cooldown.
    const std::string& CoolTimeKey() const;
    /// Returns the maximum level of the item without transcendence.
    int32_t MaxLevel() const;
    /// Whether the item has a material type, which equipment needs to gain levels.
    bool HasMaterial() const { return dwmaterialType != eMATERIALTYPE{}; }

    mutable std::string _CoolTimeKey; // created on first use

    FIELDS(dwID, szItemName, hair_mesh, hair_mesh_1, face_mesh, body_mesh, body_mesh_1, hand_mesh, foots_mesh,
           hood_mesh, weaponmesh, dwItemType, dwmaterialType, dwitemDropgroup, dwCanEquip, dwEquipItemType,
           dwWeaponType, dwEquipSlot, dwMaterial, dwCreature_index, dwIcon_index, dwCanUse, dwGrade, dwUseSkillID,
           dwReqgrade, dwgender, dwReqClass, dwReqjeongsa, dwItemTypevalue, dwitemcooltime, dwitemfxid,
           dwItem_Ability_index, dwItem_Random_Max, dwItem_Random_Ability_index, dwitem_Property_Ab_Id,
           dwitem_Set_item_Ab_Id, dwCanStoreSell, dwPriceType, dwSellPriceGold, dwBuyPriceGold, dwBuyPriceStone,
           dwCanDivide, dwMaxOverlapCount, dwCanUpgrade, dwevolutiont_index, dwitemcombinegroup, dwitemcombineid,
           dwitemcombinegold, dwCanMaterial, dwItemexp, dwUpgradeGold, dwAuctionGold, dwSlot, szItemComment, dwPackLink,
           dwdestruction, dwagitreward, dwItemPeriod, dwPassiveUp, dwtranscendenceGroup, dwbookGroup)
};

struct _TABLE_ITEM_ABILITY : AbilityRow
{
};

/// Item levels, with the experience needed by items of each grade, and the ability bonus.
struct _TABLE_ITEM_LEVEL
{
    uint32_t dwID = 0;
    // total experience at which the next level begins, for items of grade 1 to 7
    uint32_t dwgrade1 = 0, dwgrade2 = 0, dwgrade3 = 0, dwgrade4 = 0, dwgrade5 = 0, dwgrade6 = 0, dwgrade7 = 0;
    uint32_t dwenchant_value = 0; // bonus to the item's abilities, in ten-thousandths

    FIELDS(dwID, dwgrade1, dwgrade2, dwgrade3, dwgrade4, dwgrade5, dwgrade6, dwgrade7, dwenchant_value)
};

/// Icon sprites and their atlases.
struct _TABLE_ICON
{
    uint32_t dwID = 0;
    std::string szAtlasPath;       // atlas of the square icon
    std::string szCircleAtlasPath; // atlas of the circular icon
    std::string szName;            // sprite name, possibly with whitespace around it

    FIELDS(dwID, szAtlasPath, szCircleAtlasPath, szName)
};

/// Visual effects of weapons, by range of enchant levels (see TableHelper::GetWeaponFXStep).
struct _TABLE_WEAPONFX
{
    uint32_t dwID = 0;
    // effects from the enchant levels 4, 7, 10, 14, 17, 20, 30 and 40 on
    Entries<std::string, 8> weaponfx;

    FIELDS(dwID, weaponfx)
    static constexpr ColumnName columnNames[] = {{"weaponfx.#", "weaponfx#"}};
};

/// First equipment of new characters.
struct _TABLE_STARTEQUIP
{
    uint32_t dwID = 0;
    // item ids; each item's own row defines its equipment slot
    Entries<int32_t, 13> dwEquipSlot;

    FIELDS(dwID, dwEquipSlot)
    static constexpr ColumnName columnNames[] = {{"dwEquipSlot.#", "dwEquipSlot_#"}};
};

/// Equipment and skills of the preview characters in character creation.
struct _TABLE_MAKEEQUIP
{
    uint32_t dwID = 0;
    // items: slot 1 is the weapon, slot 2 the armour; the other slots are unused
    uint32_t dwEquipSlot_1 = 0, dwEquipSlot_2 = 0, dwEquipSlot_3 = 0, dwEquipSlot_4 = 0, dwEquipSlot_5 = 0,
             dwEquipSlot_6 = 0, dwEquipSlot_7 = 0, dwEquipSlot_8 = 0;
    uint32_t dwEquipSlot_10 = 0;
    uint32_t dwEquipSlot_11 = 0, dwEquipSlot_12 = 0, dwEquipSlot_13 = 0;
    Entries<uint32_t, 6> dwSkillSlot; // skill ids of the preview

    FIELDS(dwID, dwEquipSlot_1, dwEquipSlot_2, dwEquipSlot_3, dwEquipSlot_4, dwEquipSlot_5, dwEquipSlot_6,
           dwEquipSlot_7, dwEquipSlot_8, dwEquipSlot_10, dwEquipSlot_11, dwEquipSlot_12, dwEquipSlot_13, dwSkillSlot)
    static constexpr ColumnName columnNames[] = {{"dwSkillSlot.#", "dwskill_#"}};
};

/// Item packs, with references to their contents by class, faction and gender. Only the first reference is used.
struct _TABLE_ITEM_PACK_CLASS
{
    uint32_t dwID = 0;
    Term szName;
    // Only the first column is used: a _TABLE_ITEM_PACK_CLASS_02 row if the player chooses the items (dwCountType 3),
    // otherwise a _TABLE_ITEM_PACK_CLASS_01 row.
    uint32_t dwRSwordMan = 0, dwRSaberMan = 0, dwRSpearMan = 0, dwRBowMan = 0, dwRMadicMan = 0, dwRdaggerMan = 0;
    uint32_t dwLSwordMan = 0, dwLSaberMan = 0, dwLSpearMan = 0, dwLBowMan = 0, dwLMadicMan = 0, dwLdaggerMan = 0;
    uint32_t dwRSwordWoman = 0, dwRSaberWoman = 0, dwRSpearWoman = 0, dwRBowWoman = 0, dwRMadicWoman = 0,
             dwRdaggerWoMan = 0;
    uint32_t dwLSwordWoman = 0, dwLSaberWoman = 0, dwLSpearWoman = 0, dwLBowWoman = 0, dwLMadicWoman = 0,
             dwLdaggerWoMan = 0;

    FIELDS(dwID, szName, dwRSwordMan, dwRSaberMan, dwRSpearMan, dwRBowMan, dwRMadicMan, dwRdaggerMan, dwLSwordMan,
           dwLSaberMan, dwLSpearMan, dwLBowMan, dwLMadicMan, dwLdaggerMan, dwRSwordWoman, dwRSaberWoman, dwRSpearWoman,
           dwRBowWoman, dwRMadicWoman, dwRdaggerWoMan, dwLSwordWoman, dwLSaberWoman, dwLSpearWoman, dwLBowWoman,
           dwLMadicWoman, dwLdaggerWoMan)
};

/// Weighted choice of item groups (loot table).
struct _TABLE_ITEM_PACK_CLASS_01
{
    uint32_t dwID = 0;
    Term szName;
    Entries<int32_t, 20> dwItemGroupIndex; // _TABLE_ITEM_PACK_CLASS_02 rows to choose from
    Entries<int32_t, 20> dwItemGroupRate;  // weight of each group

    FIELDS(dwID, szName, dwItemGroupIndex, dwItemGroupRate)
};

/// Groups of items, such as the contents of an item pack.
struct _TABLE_ITEM_PACK_CLASS_02
{
    uint32_t dwID = 0;
    Term szName;
    int32_t dwCountType = 0;      // 3 = the player chooses dwCount of the items; otherwise, a pack gives all
    int32_t dwCount = 0;          // number of items to choose; for other types: number of all items
    Entries<int32_t> dwItemIndex; // item ids of the group
    Entries<int32_t> dwItemrate;  // weight of each item in a loot box
    Entries<int32_t> dwItemcount; // count of each item

    FIELDS(dwID, szName, dwCountType, dwCount, dwItemIndex, dwItemrate, dwItemcount)
};

/// Item packs whose content depends on the character's level.
struct _TABLE_ITEM_PACK_LEVEL
{
    uint32_t dwID = 0;
    Term szName;
    uint32_t dwLinkDirect = 0;        // unused
    Entries<int32_t, 20> dwLevel;     // highest character level of each step, ascending
    Entries<int32_t, 20> dwLinkGroup; // contents for each step (_TABLE_ITEM_PACK_LEVEL_COUNT)

    /// Returns the id of the contents row for a character level; -1 if the level is above all steps.
    int32_t GetLinkGroup(uint32_t level) const;

    FIELDS(dwID, szName, dwLinkDirect, dwLevel, dwLinkGroup)
};

/// Item packs with a variable item count. The database has no such table yet.
struct _TABLE_ITEM_PACK_LEVEL_ALTER
{
    uint32_t dwID = 0;
    Term szName;
    int32_t dwItemIndex = 0;
    int32_t dwAlterTypeMin = 0;
    int32_t dwAlterTypeMax = 0;
    Entries<int32_t, 20> dwItemCountRange; // count range steps
    Entries<int32_t, 20> dwRate;           // weight of each step

    FIELDS(dwID, szName, dwItemIndex, dwAlterTypeMin, dwAlterTypeMax, dwItemCountRange, dwRate)
};

/// Randomly drawn contents of packs that depend on the character's level.
struct _TABLE_ITEM_PACK_LEVEL_COUNT
{
    uint32_t dwID = 0;
    Term szName;
    int32_t dwRandomCount = 0;        // number of random items given
    Entries<int32_t, 20> dwItemIndex; // item ids
    Entries<int32_t, 20> dwItemRate;  // weight of each item

    FIELDS(dwID, szName, dwRandomCount, dwItemIndex, dwItemRate)
};

/// Set bonuses of an equipment set.
struct _TABLE_SET_ITEM_GROUP
{
    struct _Enchant
    {
        int32_t dwStep = 0, dwValue = 0;
        FIELDS(dwStep, dwValue)
    };

    uint32_t dwID = 0;
    Term szSetName;
    uint32_t dwMaxSet = 0; // number of pieces in the set
    // bonuses for 2, 3 and more worn pieces (_TABLE_PROPERTY_ABILITY), which add up; 0 = none
    Entries<int32_t> dwSetID;
    uint32_t dwMaxEnchant = 0; // number of enchant steps; 0 = no enchant bonus
    Entries<_Enchant> Enchant; // enchant bonus steps in ascending dwStep

    std::string SetName() const { return szSetName.text(); }

    /// Returns the bonus for `enchant`, the lowest enchant of the worn pieces. 0 if it is below the first step.
    int32_t GetValueOfEnchant(int32_t enchant) const;

    FIELDS(dwID, szSetName, dwMaxSet, dwSetID, dwMaxEnchant, Enchant)
};
