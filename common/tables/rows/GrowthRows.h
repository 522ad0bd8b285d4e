#pragma once

// Long-term character progression: pets, achievements, books, stars, titles, treasures, grades.

#include "tables/rows/AbilityInfo.h"
#include "tables/rows/Row.h"

#include <functional>

/// Companions and mounts. A pet, its essence item and its creature at level 1 have the same id.
struct _TABLE_Pet
{
    struct _PetInfo
    {
        int32_t level = 0, value = 0, ability = 0, creatureID = 0;
        FIELDS(level, value, ability, creatureID)
    };

    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    Term szpet_name;
    int32_t dwmax_level = 0;
    int32_t dwIcon = 0;
    int32_t dwpet_Type = 0; // 1 companion; 2 mount (ePETTYPE)
    // By level; the entry for level 0 is empty. `value`: essences needed for the level. `ability`: key of
    // _TABLE_PetAbility, for the bonus to the player's abilities, and of _TABLE_CREATURE_ABILITY, for the pet's own.
    Entries<_PetInfo, 11> petinfo;
    float fui_size = 0;   // model scale in the pet book; 1 is normal, 0 invisible
    float fui_height = 0; // vertical offset of the model in the pet book; 2 = none
    int32_t dwui_see = 0; // position in the list

    std::string PetName() const { return szpet_name.text(); }

    FIELDS(dwID, dwServiceStep, szpet_name, dwmax_level, dwIcon, dwpet_Type, petinfo, fui_size, fui_height, dwui_see)
    static constexpr ColumnName columnNames[] = {{"petinfo.#.level", "dwpet_level#", 1},
                                                 {"petinfo.#.value", "dwpet_value#", 1},
                                                 {"petinfo.#.ability", "dwAbility#", 1},
                                                 {"petinfo.#.creatureID", "dwcreatureID#", 1}};
};

/// Abilities that the player gains from a pet's level.
struct _TABLE_PetAbility : AbilityRow
{
};

/// Areas that pets can search for 3, 6 or 12 hours. The reward ids refer to _TABLE_ITEM_PACK_CLASS_02.
struct _TABLE_PET_ADVENTURE
{
    uint32_t dwID = 0;
    int32_t dwServiceStep = 0;
    Term szname;
    uint32_t dwopen_level = 0;    // required player level
    uint32_t dwmonster_value = 0; // maximum number of pets
    uint32_t dwtime1rewardid = 0;
    uint32_t dwtime2rewardid = 0;
    uint32_t dwtime3rewardid = 0;
    uint32_t dwevent_probability = 0; // success rate in percent, to which each pet adds

    std::string Name() const { return szname.text(); }

    FIELDS(dwID, dwServiceStep, szname, dwopen_level, dwmonster_value, dwtime1rewardid, dwtime2rewardid,
           dwtime3rewardid, dwevent_probability)
};

/// Achievements with one condition and two rewards. Achievements of a chain have the same dwAchieveGroup.
struct _TABLE_Achieve
{
    uint32_t dwID = 0;
    int32_t dwServiceStep = 0;  // hidden while GameData::dwServiceStep is lower
    uint32_t dwAchieveType = 0; // tab: 1 battle; 2 growth; 3 equipment; 4 social; 5 gathering
    Term szTitleName;
    Term szAchieveComment;
    int32_t dwAchieveClearType_1 = 0;   // goal (eQUESTTRIGGER)
    int32_t dwAchieveValue_1 = 0;       // parameter of the goal, such as a creature; 0 = none
    int32_t dwAchieveRate_1 = 0;        // unused
    int32_t dwAchieveClearCount_1 = 0;  // count to reach
    int32_t dwCompensationReward_1 = 0; // first reward item
    int32_t dwCompensationCount_1 = 0;
    int32_t dwCompensationReward_2 = 0; // second reward item
    int32_t dwCompensationCount_2 = 0;
    int32_t dwAchieveClearPoint = 0; // achievement points granted
    int32_t dwAchieveNextID = 0;     // achievement that follows
    int32_t dwStartAchieve = 0;      // 1 = first achievement of a chain
    int32_t dwAchieveGroup = 0;      // achievement group (chain)

    std::string TitleName() const { return szTitleName.text(); }
    std::string AchieveComment() const { return szAchieveComment.text(); }

    FIELDS(dwID, dwServiceStep, dwAchieveType, szTitleName, szAchieveComment, dwAchieveClearType_1, dwAchieveValue_1,
           dwAchieveRate_1, dwAchieveClearCount_1, dwCompensationReward_1, dwCompensationCount_1,
           dwCompensationReward_2, dwCompensationCount_2, dwAchieveClearPoint, dwAchieveNextID, dwStartAchieve,
           dwAchieveGroup)
};

/// Abilities of an achievement grade.
struct _TABLE_AchieveAbility : AbilityRow
{
};

/// Achievement grades, with the required points, the abilities and the rewards.
struct _TABLE_AchieveGrade
{
    uint32_t dwID = 0; // achievement grade (key)
    Term szAchieveName;
    uint32_t dwIcon = 0;
    uint32_t dwAchieveExp_Max = 0;  // points at which the grade begins
    uint32_t dwAchieveAbility = 0;  // ability row (_TABLE_AchieveAbility)
    uint32_t dwAchieveReward_1 = 0; // first item of the daily reward
    uint32_t dwAchieveRewardCount_1 = 0;
    uint32_t dwAchieveReward_2 = 0; // second item of the daily reward
    uint32_t dwAchieveRewardCount_2 = 0;

    std::string AchieveName() const { return szAchieveName.text(); }

    FIELDS(dwID, szAchieveName, dwIcon, dwAchieveExp_Max, dwAchieveAbility, dwAchieveReward_1, dwAchieveRewardCount_1,
           dwAchieveReward_2, dwAchieveRewardCount_2)
};

/// Monsters of the monster book, with the kills needed and the abilities gained for each level.
struct _TABLE_MonsterBook
{
    uint32_t dwID = 0;
    int32_t dwServiceStep = 0;
    Term szArea_name;
    Term szMonser_name;
    uint32_t dwIconid = 0;
    std::string szGrade;          // unused
    uint32_t dwmax_level = 0;     // for display; the highest level is always 10
    uint32_t dwArea_category = 0; // zone under which the book lists the monster
    // For each level: kills needed since the previous level (dwBook_value), and ability row (dwAbility, of
    // _TABLE_MonsterBook_Ability). dwBook_level is unused.
    uint32_t dwBook_level1 = 0, dwBook_value1 = 0, dwAbility1 = 0;
    uint32_t dwBook_level2 = 0, dwBook_value2 = 0, dwAbility2 = 0;
    uint32_t dwBook_level3 = 0, dwBook_value3 = 0, dwAbility3 = 0;
    uint32_t dwBook_level4 = 0, dwBook_value4 = 0, dwAbility4 = 0;
    uint32_t dwBook_level5 = 0, dwBook_value5 = 0, dwAbility5 = 0;
    uint32_t dwBook_level6 = 0, dwBook_value6 = 0, dwAbility6 = 0;
    uint32_t dwBook_level7 = 0, dwBook_value7 = 0, dwAbility7 = 0;
    uint32_t dwBook_level8 = 0, dwBook_value8 = 0, dwAbility8 = 0;
    uint32_t dwBook_level9 = 0, dwBook_value9 = 0, dwAbility9 = 0;
    uint32_t dwBook_level10 = 0, dwBook_value10 = 0, dwAbility10 = 0;

    std::string AreaName() const { return szArea_name.text(); }
    std::string MonserName() const { return szMonser_name.text(); }

    FIELDS(dwID, dwServiceStep, szArea_name, szMonser_name, dwIconid, szGrade, dwmax_level, dwArea_category,
           dwBook_level1, dwBook_value1, dwAbility1, dwBook_level2, dwBook_value2, dwAbility2, dwBook_level3,
           dwBook_value3, dwAbility3, dwBook_level4, dwBook_value4, dwAbility4, dwBook_level5, dwBook_value5,
           dwAbility5, dwBook_level6, dwBook_value6, dwAbility6, dwBook_level7, dwBook_value7, dwAbility7,
           dwBook_level8, dwBook_value8, dwAbility8, dwBook_level9, dwBook_value9, dwAbility9, dwBook_level10,
           dwBook_value10, dwAbility10)
};

/// Abilities that the player gains from a monster's level in the monster book.
struct _TABLE_MonsterBook_Ability : AbilityRow
{
};

/// Rewards for progress in an area of the monster book.
struct _TABLE_MonsterBook_Reward
{
    struct REWARD
    {
        int32_t percent = 0, id = 0, value = 0;
        FIELDS(percent, id, value)
    };

    uint32_t dwID = 0;
    uint32_t szArea_id = 0; // unused: dwID is the area (dwArea_category of _TABLE_MonsterBook)
    Entries<REWARD> reward; // items, each with the progress in percent that it needs

    FIELDS(dwID, szArea_id, reward)
};

/// Names and paths of UI materials for the monster book. Unused.
struct _TABLE_MonsterBook_UIMaterial
{
    uint32_t dwID = 0;
    std::string szName;
    std::string szPath;

    FIELDS(dwID, szName, szPath)
};

/// Constellations (dwType 1) and their stars (dwType 2).
struct _TABLE_STAR
{
    struct LevelData
    {
        uint32_t level = 0, star = 0, gold = 0, probability = 0, ability = 0;
        FIELDS(level, star, gold, probability, ability)
    };

    uint32_t dwID = 0;
    Term szStarName;
    uint32_t dwType = 0;     // 1 = constellation, 2 = star
    uint32_t dwStarType = 0; // 1 = blue, 2 = red
    // constellation; the last two digits are its position in the list, from 01 on
    uint32_t dwStarCategory = 0;
    uint32_t dwOpenLevel = 0; // character level that unlocks the star; unused for constellations
    uint32_t dwStarNo = 0;    // number of the star in its constellation, from 1 on
    uint32_t dwMaxLevel = 0;  // unused
    // for each level: price in star pieces (`star`) and gold, success rate in ten-thousandths, and ability row
    // (_TABLE_STAR_ABILITY)
    Entries<LevelData, 5> level;

    std::string StarName() const { return szStarName.text(); }

    /// Returns the zero-based position of the constellation.
    int32_t dwStarCategoryIndex() const { return static_cast<int32_t>(dwStarCategory % 100) - 1; }
    /// Returns the zero-based position of the star in its constellation.
    int32_t dwStarIndex() const { return static_cast<int32_t>(dwStarNo) - 1; }

    FIELDS(dwID, szStarName, dwType, dwStarType, dwStarCategory, dwOpenLevel, dwStarNo, dwMaxLevel, level)
};

/// Abilities that the player gains from the level of a star or constellation.
struct _TABLE_STAR_ABILITY : AbilityRow
{
};

/// Titles shown above the character.
struct _TABLE_TITLE
{
    int32_t dwID = 0;
    int32_t dwTitleGrade = 0; // 1 legendary; 2 heroic; 3 rare; 4 fine; 5 common; 6 event
    Term szTitleName;
    Term szTitleComment;
    int32_t dwTitleImage = 0;   // icon row
    std::string szTitlefx;      // effect above the character, in place of the image of the grade
    int32_t dwTitleGetType = 0; // origin of the title: 1 achievement; 3 item (eTITLE_GET_TYPE)
    // for origin 3: item that gives the title; for origin 1: 1 = the list has a button to the achievement
    int32_t dwTitleValue = 0;
    int32_t dwTitleCount_1 = 0; // unused
    int32_t dwTitleCount_2 = 0; // unused
    int32_t dwTitleTerm = 0;    // 1 = expires at the beginning of the day dwTitleEndData
    int32_t dwTitleEndData = 0; // yyyymmdd
    int32_t dwTitleEndTime = 0; // unused
    int32_t dwTitleGetEnd = 0;  // 1 = no longer available; players can hide such titles in the list
    int32_t dwMoveTarget = 0;   // chain of achievements that earns the title (dwAchieveGroup)
    int32_t dwTitleAbility = 0; // ability row (_TABLE_TITLE_ABILITY)
    int32_t dwVisible = 0;      // 0 = not listed

    std::string TitleName() const { return szTitleName.text(); }
    std::string TitleComment() const { return szTitleComment.text(); }

    FIELDS(dwID, dwTitleGrade, szTitleName, szTitleComment, dwTitleImage, szTitlefx, dwTitleGetType, dwTitleValue,
           dwTitleCount_1, dwTitleCount_2, dwTitleTerm, dwTitleEndData, dwTitleEndTime, dwTitleGetEnd, dwMoveTarget,
           dwTitleAbility, dwVisible)
};

struct _TABLE_TITLE_ABILITY : AbilityRow
{
};

/// Evolution stages of treasures, with their names, abilities and passive skills.
struct _TABLE_GIBO
{
    uint32_t dwID = 0;
    Term dwName;
    uint32_t dwQuest_id = 0;   // unused
    std::string dwImag;        // unused
    std::string szItem_fx;     // unused
    std::string szCreature_fx; // unused
    int32_t dwGroup = 0;       // unused
    // number, from 1 on, of the entry that applies in _TABLE_GIBO_LEVEL::dwGibo and _TABLE_GIBO_ENCHANT::dwProbability
    int32_t dwGroup_no = 0;
    int32_t dwSlot = 0;          // number of sockets
    int32_t dwEvolution_id = 0;  // unused
    int32_t dwLevel_Ab_id = 0;   // level ability row (_TABLE_GIBO_ABILITY)
    int32_t dwEnchant_Ab_id = 0; // enchant ability row (_TABLE_GIBO_ABILITY)
    int32_t dwSkill_id = 0;      // passive skill (_TABLE_PASSIVE)

    std::string Name() const { return dwName.text(); }

    FIELDS(dwID, dwName, dwQuest_id, dwImag, szItem_fx, szCreature_fx, dwGroup, dwGroup_no, dwSlot, dwEvolution_id,
           dwLevel_Ab_id, dwEnchant_Ab_id, dwSkill_id)
};

/// Base abilities that a treasure's level or enchant increases.
struct _TABLE_GIBO_ABILITY : AbilityRow
{
};

/// Enchant steps of treasures. The key is 1000 + step.
struct _TABLE_GIBO_ENCHANT
{
    uint32_t dwID = 0;
    int32_t dwMaxlevel = 0;     // unused
    Entries<int32_t> dwItem_id; // sacrifice items; the player needs only one of them
    Entries<int32_t> dwValue;   // quantity needed of the sacrifice item at the same position
    int32_t dwGold = 0;         // gold cost
    // success rate in ten-thousandths, for each dwGroup_no of _TABLE_GIBO
    Entries<int32_t> dwProbability;
    Entries<int32_t> dwDefense_item; // unused
    int32_t dwEnchant_value = 0;     // bonus to the base abilities, in ten-thousandths
    Entries<int32_t> dwDown;         // unused

    /// Returns the quantity of a sacrifice item that the step needs; 0 for other items.
    int32_t GetNeedQuantity(int32_t itemID) const;
    bool IsSacrificeItem(int32_t itemID) const;
    bool IsSacrificeItem(int32_t itemID, int32_t quantity) const; // also checks that `quantity` is sufficient
    /// Calls callback(item, count) for each alternative sacrifice item, with the count that the step needs.
    void GetSacrificeItem(const std::function<void(int32_t item, int32_t count)>& callback) const;

    FIELDS(dwID, dwMaxlevel, dwItem_id, dwValue, dwGold, dwProbability, dwDefense_item, dwEnchant_value, dwDown)
};

/// Treasure levels, with the experience needed and the ability bonus.
struct _TABLE_GIBO_LEVEL
{
    uint32_t dwID = 0;
    // total experience at which the next level begins, for each dwGroup_no of _TABLE_GIBO
    Entries<float> dwGibo;
    float dwEnchant_value = 0; // bonus to the base abilities, in ten-thousandths

    FIELDS(dwID, dwGibo, dwEnchant_value)
};

/// Awakening of a treasure: requirements, materials and gold. The key is the dwID of the awakened treasure.
struct _TABLE_GIBO_EVOLUTION
{
    uint32_t dwID = 0;
    Term szName;
    int32_t dwEnchant = 0;     // enchant the treasure must have reached
    int32_t dwLevel = 0;       // level the treasure must have reached
    Entries<int32_t> dwItemID; // material item ids; 0 = empty
    Entries<int32_t> dwValue;  // count needed of the material at the same position
    int32_t dwGold = 0;        // gold cost

    FIELDS(dwID, szName, dwEnchant, dwLevel, dwItemID, dwValue, dwGold)
};

/// Costume book entries with up to five levels.
struct _TABLE_CLOTH_BOOK
{
    struct DATA
    {
        int32_t level = 0, value = 0, ability = 0;
        FIELDS(level, value, ability)
    };

    int32_t dwID = 0;
    int32_t dwVisible = 0; // non-zero: the costume can be registered
    int32_t dwGrade = 0;
    int32_t dwOrder = 0;     // display order
    int32_t dwmax_level = 0; // highest book level
    // for each level: ability row (_TABLE_CLOTH_BOOK_ABILITY); `level` and `value` are unused
    Entries<DATA, 5> data;

    FIELDS(dwID, dwVisible, dwGrade, dwOrder, dwmax_level, data)
    static constexpr ColumnName columnNames[] = {
        {"data.#.level", "dwCloth_level#"}, {"data.#.value", "dwCloth_value#"}, {"data.#.ability", "dwCloth_Ability#"}};
};

/// Abilities that the player gains from a costume's level in the costume book.
struct _TABLE_CLOTH_BOOK_ABILITY : AbilityRow
{
};

/// Equipment sets to collect, with up to four items and up to four rewards.
struct _TABLE_EQUIPMENT_BOOK
{
    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    int32_t dwJob = 0;  // class; 0 = every class
    int32_t dwType = 0; // tab: 1 weapons and armour; 2 jewellery
    int32_t dwGrade = 0;
    int32_t dwClassifyForce = 0;    // faction; 0 = both
    int32_t dwSexType = 0;          // unused
    Entries<int32_t, 4> ItemId;     // items to collect
    Entries<int32_t, 4> RewardId;   // reward items
    Entries<int32_t, 4> RewarValue; // reward counts
    int32_t dwOrder = 0;            // display order

    FIELDS(dwID, dwServiceStep, dwJob, dwType, dwGrade, dwClassifyForce, dwSexType, ItemId, RewardId, RewarValue,
           dwOrder)
    static constexpr ColumnName columnNames[] = {
        {"ItemId.#", "dwItemId_#"}, {"RewardId.#", "dwRewardId_#"}, {"RewarValue.#", "dwValue_#"}};
};

/// Upgrades to the next character grade, by class, with the level, gold and materials needed.
struct _TABLE_GradeUp
{
    struct _SRCITEM
    {
        int32_t id = 0, value = 0;
        FIELDS(id, value)
    };

    int32_t dwID = 0;
    int32_t dwServiceStep = 0;
    int32_t dwClass = 0;
    int32_t dwgrade_no = 0;        // grade reached by the step
    int32_t dwgradelevel = 0;      // character level needed
    int32_t dwgrade_ab1 = 0;       // ability row of the grade (_TABLE_GradeAbility)
    Entries<_SRCITEM, 4> _srcItem; // materials: item id and count needed
    int32_t dwgrade_gold1 = 0;     // gold needed
    Entries<int32_t, 4> _skill;    // skills shown for the grade

    FIELDS(dwID, dwServiceStep, dwClass, dwgrade_no, dwgradelevel, dwgrade_ab1, _srcItem, dwgrade_gold1, _skill)
    static constexpr ColumnName columnNames[] = {
        {"_srcItem.#.id", "dwitem_id#"}, {"_srcItem.#.value", "dwitem_value#"}, {"_skill.#", "dwshiw_skill#"}};
};

/// Abilities of a character grade.
struct _TABLE_GradeAbility : AbilityRow
{
};

/// Colours that players can choose for their nicknames.
struct _TABLE_NAMECOLOR
{
    uint32_t dwID = 0;
    // colour as hexadecimal RGB digits; an invalid value counts as white
    std::string szText;

    FIELDS(dwID, szText)
};
