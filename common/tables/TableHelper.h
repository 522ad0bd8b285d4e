#pragma once

// Common lookups in the game tables. If a row is missing, functions return a neutral value: an empty text, 0, null.

#include "core/StringMng.h"
#include "engine/Callback.h"
#include "net/protocol/Enums.h"
#include "tables/rows/AbilityInfo.h"
#include "tables/rows/GrowthRows.h"

#include <functional>
#include <span>
#include <string>
#include <vector>

struct _AURA_DATA;
struct _GIBO_DATA;
struct _ITEM_DATA;
struct _STONE_DATA;
struct _TABLE_ADVENT_MONSTER;
struct _TABLE_AURA;
struct _TABLE_CREATURE;
struct _TABLE_CREATURE_ABILITY;
struct _TABLE_ENCHANT;
struct _TABLE_EVOLUTION;
struct _TABLE_ITEM;
struct _TABLE_ITEM_ABILITY;
struct _TABLE_PASSIVE;
struct _TABLE_RANKING;
struct _TABLE_SKILL;
struct _TABLE_SKILL_BOOK;
struct _TABLE_STONE_EVOLUTION;

class TableHelper
{
public:
    // ---- Texts
    /// Returns the localized text with this number.
    static std::string GetString(uint32_t index);
    static std::string GetGradeName(int32_t grade);
    static std::string GetClassDescription(eCLASS wc);
    static std::string GetZoneName(int32_t tblId);
    static std::string GetCreatureName(int32_t tblId);
    /// Returns the sprite name of an item's icon.
    static std::string GetIconName(int32_t itemID);
    /// Removes emote codes, such as "(인사)", from a chat message, and returns the emotion of one of them; 0 if there is none.
    static int32_t GetEmotionIndex(std::string& letter);
    /// Reports the error with the code `index` as its table row specifies, for example in a message box. For dwShowType 2,
    /// calls `func` when the player answers the box.
    static void ErrorMessage(int32_t index, Callback<void(bool)> func = {});

    // ---- Inventory tabs: weapon, armour, accessory, soulstone, supply, other
    static int32_t GetInventoryTab(int32_t itemIndex);
    static int32_t GetInventoryTab(const _TABLE_ITEM* tbl);
    static std::string GetInventoryTabName(const _TABLE_ITEM* tbl);
    /// Returns the index of the weapon effect for an enchant; -1: none.
    static int32_t GetWeaponFXStep(int32_t enchant);

    // ---- Creatures, skills, zones
    static eZONETYPE GetZoneType(int32_t tblId);
    static const _TABLE_CREATURE_ABILITY* FindCreatureAbilityTable(int32_t dwClass, int32_t nLevel);
    /// Returns the creature row with the appearance of a player character of this class, faction, sex and level, or null.
    static const _TABLE_CREATURE* FindCreatureTable(int32_t dwClass, int32_t eFaction, int32_t dwSexType,
                                                    int32_t nLevel);
    static const _TABLE_ADVENT_MONSTER* GetAdventMonster(int32_t dwMonsterIndex);
    /// Finds an active or passive skill by id, and its skill book if there is one.
    static bool GetSkillTable(int32_t nSkillID, const _TABLE_SKILL_BOOK*& tblBook, const _TABLE_SKILL*& tblSkill,
                              const _TABLE_PASSIVE*& tblPassive);
    /// Returns the first aura of this type, or null.
    static const _AURA_DATA* FindAuraData(std::span<const _AURA_DATA> auraData, int32_t auraType);
    static std::vector<const _TABLE_AURA*> GetAura(int32_t dwType);
    /// Returns the level cap of characters, or 210 if the tables are closed.
    static int32_t GetMaxLevel();
    static bool IsTutorialQuest(int32_t nQuestID);
    static std::vector<const _TABLE_RANKING*> GetRankGroup(int32_t dwGroup);

    // ---- Character growth
    /// Returns a monster's row in the monster book, or null. `bookValue` receives the kills required for the level after
    /// `level`, or for the last level if there is none after it.
    static const _TABLE_MonsterBook* GetMonsterBookLevelInfo(int32_t nBookID, int32_t level, uint32_t& bookValue);
    /// Returns a monster's row in the monster book, or null. `bookValue` receives the kills required for the level after
    /// `level`, or for the last level if there is none after it. `beforeAbility` and `afterAbility` receive the abilities of
    /// `level` and of the level after it; null for a level without abilities.
    static const _TABLE_MonsterBook* GetMonsterBookLevelInfo(int32_t nBookID, int32_t level, uint32_t& bookValue,
                                                             const _ABILITY_INFO*& beforeAbility,
                                                             const _ABILITY_INFO*& afterAbility);
    static const _TABLE_Pet* GetPetLevelInfo(int32_t id, int32_t level, const _TABLE_Pet::_PetInfo*& petInfoCur,
                                             const _TABLE_Pet::_PetInfo*& petInfoNext,
                                             const _TABLE_PetAbility*& tblAbilityCur,
                                             const _TABLE_PetAbility*& tblAbilityNext,
                                             const _TABLE_CREATURE_ABILITY*& tblCreatureAbility);
    static const _TABLE_GIBO* GetGibo(int32_t index, int32_t awaken);

    // ---- Experience tables: total experience at the start of each level
    static void GetTeacherExpSet(std::vector<uint64_t>& list0, std::vector<uint64_t>& list1);
    static std::vector<uint64_t> GetItemGradeExpSet(int32_t nItemID);
    static std::vector<uint64_t> GetTreasureExpSet(int32_t giboID);
    /// Returns the total experience with which a piece of equipment completes this level; 0 for an unknown item or level.
    static uint32_t GetItemGradeExp(int32_t nItemID, int32_t level);

    // ---- Requirements of upgrades
    static const _TABLE_ENCHANT* FindEnchantTable(const _TABLE_ITEM* tbl, int32_t enchant);
    static const _TABLE_EVOLUTION* FindEvolutionTable(const _TABLE_ITEM* tbl, int32_t grade);
    static const _TABLE_STONE_EVOLUTION* FindStoneEvolutionTable(int32_t grade);
    static uint32_t GetPriceDestruction(int32_t nItemID);
    static uint32_t GetPriceDestruction(const _TABLE_ITEM* tbl);
    /// Looks up the chance and the price in gold of upgrading an item's property by sacrificing another item. `propertyRate` is
    /// the success chance and `addRate` its increase after a failure, both in percent.
    static void GetItemPropertEnchant(int32_t itemGrade, int32_t nextEnchant, int32_t sacrificeGrade,
                                      float& propertyRate, float& addRate, int32_t& reqGold);
    static bool GetPropertyGroupInfo(int32_t propertyAbility, std::string& szSkillName, std::string& szName,
                                     uint32_t& group);

    // ---- Items
    static bool IsItemType(int32_t nItemID, eITEMTYPE itemType);
    /// Finds the first item of this type.
    static bool GetItemByType(eITEMTYPE type, const _TABLE_ITEM*& tblItem);
    /// Returns how the contents of an item pack are selected, as ePACK_CLASS_COUNT_TYPE; 0 if the pack does not refer directly
    /// to an item group.
    static int32_t GetItemPackClassCountType(int32_t itemPackClass);
    /// Returns the item count of the first group in an item pack's loot table; 1 if there is no such group.
    static int32_t GetItemPackClassCount(int32_t itemPackClass);
    static int32_t GetItemPackLevelCount(int32_t itemPackLevel, int32_t level);
    static int32_t GetStoneInfo_PassiveUp(const _ITEM_DATA& itemData);

    // ---- Item abilities: a base value, and the bonus of levels, enchants, stones and properties.
    using AbilityAction = std::function<void(int32_t ability, float base, float added)>;
    using ErrorAction = std::function<void(int32_t itemID, int32_t error)>;
    using AbilityPairAction = std::function<void(const _ABILITY_INFO& base, const _ABILITY_INFO& added)>;

    static bool TryItemAbility(int32_t nItemID, const _TABLE_ITEM*& tbl, const _TABLE_ITEM_ABILITY*& tblAbility);
    /// Finds the table rows of a piece of equipment, and adds the bonus rates of its level and its enchant to `rateLevel` and
    /// `rateEnchant`. Returns false if the item row or the ability row is missing.
    static bool TryItemAbility(int32_t nItemID, int32_t nLevel, int32_t nEnchant, const _TABLE_ITEM*& tbl,
                               const _TABLE_ITEM_ABILITY*& tblAbility, float& rateLevel, float& rateEnchant);
    /// Calculates the abilities of an item: the base values and the bonuses. Returns false if a required table row is missing.
    static bool GetItemAbility(const _ITEM_DATA& itemData, _ABILITY_INFO& abilityInfo, _ABILITY_INFO& abilityInfoAdd);
    static bool GetItemAbility(const _STONE_DATA& stoneData, _ABILITY_INFO& abilityInfo, _ABILITY_INFO& abilityInfoAdd);
    /// Calls `action` for each ability of an item that is not 0, and always for the battle power. If a required table row is
    /// missing, only calls `actionError`.
    static void GetItemAbility(const _ITEM_DATA& itemData, const AbilityAction& action,
                               const ErrorAction& actionError = {});
    static void GetItemAbility(int32_t nItemID, int32_t nLevel, int32_t nEnchant, const AbilityAction& action,
                               const ErrorAction& actionError = {});
    /// Calls the actions for the abilities of a treasure, separately for level, enchant and stones.
    static bool GetItemAbility(const _GIBO_DATA& giboData, const AbilityPairAction& actionLevel,
                               const AbilityPairAction& actionEnchant, const AbilityPairAction& actionStone);
    /// Calls `action` for each ability other than 0 in the row `abilityID` of mTablePropertyAbility.
    static void GetItemPropertAbility(int32_t abilityID, const AbilityAction& action);

private:
    friend class TableManager;
    inline static int32_t maxlevel = 0; // 0: not read yet
};

/// Returns the localized game text with this number.
inline std::string text(uint32_t index) { return TableHelper::GetString(index); }
/// Returns the localized game text with the number `index`, with its placeholders replaced by `values`.
template <class... Values> std::string text(uint32_t index, const Values&... values)
{
    return StringMng::Format(TableHelper::GetString(index), values...);
}
