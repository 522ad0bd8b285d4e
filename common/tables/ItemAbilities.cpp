/*
 * Computes from the game tables what an item or a stone is worth: its own abilities, and
 * separately what enchantment, level, stones and properties add. Rates in the tables are
 * ten-thousandths and become factors through rateOf(). The overloads with callbacks build on those
 * that fill two _ABILITY_INFO records. The rest of the code looks up experience, upgrade
 * requirements and item packs, mostly by following an index from one table's row to the next. A
 * missing row gives false, null or a neutral value instead of an exception.
 */
#include "net/protocol/records/User.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

namespace
{
constexpr size_t offenceRange = +eABILITY::OFFENCE_RANGE; // not affected by upgrades

/// Returns how much `rate` adds to `ability`, as a whole number.
float share(float rate, float ability) { return std::trunc(rate * ability + 0.5f); }

/// Converts ten-thousandths, as in the tables, to a factor.
template <class Value> float rateOf(Value value) { return static_cast<float>(value) * 0.0001f; }

/// Returns the offset of a material's rows in the enchant table: the key of a row is this offset plus the enchantment step.
/// Returns 0 if the material has no rows.
int32_t firstEnchant(eMATERIALTYPE material)
{
    using enum eMATERIALTYPE;
    // Accessories share one range of rows. For example, step 5 of a weapon has the key 1005, and
    // step 5 of a ring 3005.
    switch (material) {
    case MATERIALTYPE_WEAPON: return 1000;
    case MATERIALTYPE_ARMOR: return 2000;
    case MATERIALTYPE_ID:
    case MATERIALTYPE_NECKRACE:
    case MATERIALTYPE_RING:
    case MATERIALTYPE_EARRING: return 3000;
    case MATERIALTYPE_COSTUME: return 9000;
    default: return 0;
    }
}

// Evolution keys are a tenth of the enchant offsets: 100 for weapons, 200 for armor, 300 for
// accessories. Costumes are excluded first, since 9000 / 10 would otherwise give them an offset of
// 900.
int32_t firstEvolution(eMATERIALTYPE material)
{
    return material == eMATERIALTYPE::MATERIALTYPE_COSTUME ? 0 : firstEnchant(material) / 10;
}

/// Returns the total experience with which an item of this grade completes the level.
template <class Level> uint32_t experience(const Level& level, uint32_t grade)
{
    // Grades count from 1, so grade 3 reads byGrade[2]. Grades outside of 1 to 7 give 0.
    const uint32_t byGrade[] = {level.dwgrade1, level.dwgrade2, level.dwgrade3, level.dwgrade4,
                                level.dwgrade5, level.dwgrade6, level.dwgrade7};
    return grade >= 1 && grade <= std::size(byGrade) ? byGrade[grade - 1] : 0;
}

// Appends one total per level, in the order of the table's Values(). For an invalid grade, it
// appends nothing, rather than a 0 for each level.
template <class Level> void addSteps(TableCache<Level>& levels, uint32_t grade, std::vector<uint64_t>& steps)
{
    if (grade < 1 || grade > 7) return;
    for (const Level* level : levels.Values()) steps.push_back(experience(*level, grade));
}

/// Multiplies the abilities by a rate and rounds them. The attack range becomes 0.
void scale(_ABILITY_INFO& abilities, float rate)
{
    abilities.Multiply(rate);
    abilities.Round();
    abilities.value[offenceRange] = 0;
}

// A missing row adds nothing and is not an error.
void addPropertyAbility(uint32_t id, _ABILITY_INFO& abilities)
{
    if (const auto* row = tables().mTablePropertyAbility.TryGetValue(id)) abilities.Add(row->info);
}

/// A stone in a socket: its abilities, and the bonus rate of its level.
struct Stone
{
    // Points into the table. It stays set if only the row of the level is missing; the overload
    // for a single stone relies on this to still report the base abilities.
    const _TABLE_ITEM_ABILITY* ability = nullptr;
    float rate = 0;

    /// Finds the table rows of a stone. False if one is missing.
    bool find(const _STONE_DATA& data)
    {
        const _TABLE_ITEM* item = nullptr;
        if (!TableHelper::TryItemAbility(data.nItemID, item, ability)) return false;
        // A stone below level 1 is valid and keeps the rate 0, so it has no bonus.
        if (data.nLevel < 1) return true;
        const _TABLE_STONE_LEVEL* level = tables().mTableStoneLevel.TryGetValue(data.nLevel);
        if (level) rate = rateOf(level->dwenchant_value);
        return level != nullptr;
    }
};
} // namespace

// Goes from the item to its ability row through dwItem_Ability_index. If only the second row is
// missing, the result is false, but `tbl` is set.
bool TableHelper::TryItemAbility(int32_t nItemID, const _TABLE_ITEM*& tbl, const _TABLE_ITEM_ABILITY*& tblAbility)
{
    tbl = tables().mTableItem.TryGetValue(nItemID);
    tblAbility = tbl ? tables().mTableItemAbility.TryGetValue(tbl->dwItem_Ability_index) : nullptr;
    return tblAbility != nullptr;
}

// Adds to the two rates instead of setting them, so the caller must initialize them. A missing
// level or enchant row adds nothing and still gives true, unlike in the overload for _ITEM_DATA.
bool TableHelper::TryItemAbility(int32_t nItemID, int32_t nLevel, int32_t nEnchant, const _TABLE_ITEM*& tbl,
                                 const _TABLE_ITEM_ABILITY*& tblAbility, float& rateLevel, float& rateEnchant)
{
    if (!TryItemAbility(nItemID, tbl, tblAbility)) return false;
    if (const auto* level = tables().mTableItemLevel.TryGetValue(nLevel)) rateLevel += rateOf(level->dwenchant_value);
    if (const auto* enchant = FindEnchantTable(tbl, nEnchant)) rateEnchant += rateOf(enchant->dwenchant_value);
    return true;
}

// Fills `abilityInfo` with the plain abilities of the item and `abilityInfoAdd` with everything on
// top. All lookups that can fail come before the first addition, so after false `abilityInfoAdd`
// is all clear, while `abilityInfo` may already be filled.
bool TableHelper::GetItemAbility(const _ITEM_DATA& itemData, _ABILITY_INFO& abilityInfo, _ABILITY_INFO& abilityInfoAdd)
{
    abilityInfo.Clear();
    abilityInfoAdd.Clear();
    const _TABLE_ITEM* item = nullptr;
    const _TABLE_ITEM_ABILITY* ability = nullptr;
    if (!TryItemAbility(itemData.nItemID, item, ability)) return false;
    abilityInfo = ability->info;

    float enchantRate = 0, levelRate = 0;
    // Step 0 means not enchanted and needs no row. From step 1 on, a missing row makes the whole
    // calculation fail; the level below follows the same rule.
    if (itemData.nEnchant >= 1) {
        const _TABLE_ENCHANT* enchant = FindEnchantTable(item, itemData.nEnchant);
        if (!enchant) return false;
        enchantRate = rateOf(enchant->dwenchant_value);
    }
    if (itemData.nLevel >= 1) {
        // Reads only the matching table: in the other one, a missing level would cause a query each time.
        const auto take = [&](const auto* level) {
            if (level) levelRate = rateOf(level->dwenchant_value);
            return level != nullptr;
        };
        const bool isStone = item->dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE;
        if (!(isStone ? take(tables().mTableStoneLevel.TryGetValue(itemData.nLevel))
                      : take(tables().mTableItemLevel.TryGetValue(itemData.nLevel))))
            return false;
    }
    // Collects the rows of all stones once, before the loop over the abilities. Empty sockets have
    // no positive ID and are skipped.
    std::vector<Stone> stones;
    for (const _STONE_DATA& data : itemData.StoneData)
        if (data.nItemID > 0 && !stones.emplace_back().find(data)) return false;

    for (size_t i = 0; i < _ABILITY_INFO::count; ++i) {
        if (i == offenceRange) continue;
        const float base = abilityInfo.value[i];
        // Each share is rounded separately. With a base of 103 and rates of 0.15 and 0.12, the
        // shares are 15 and 12, together 27, whereas a single rate of 0.27 would give 28. Adding
        // up the rates first would therefore change the values of items.
        float added = share(enchantRate, base) + share(levelRate, base);
        for (const Stone& stone : stones) {
            // The stone's own ability counts as added, not as base, and its level bonus comes on
            // top: 40 at a rate of 0.1 adds 40 + 4 = 44.
            const float ofStone = stone.ability->info.value[i];
            added += std::trunc(ofStone) + share(stone.rate, ofStone);
        }
        abilityInfoAdd.value[i] += added;
    }
    // These rows are added as they are, after the loop, so neither enchantment nor level raises
    // them.
    for (int32_t id : itemData.nRandomAbility)
        if (id > 0) addPropertyAbility(id, abilityInfoAdd);
    // The rows of a property have consecutive IDs that start at level 1. With a first ID of 700,
    // level 3 reads row 702.
    if (itemData.nPropertyLevel > 0 && item->dwitem_Property_Ab_Id)
        addPropertyAbility(item->dwitem_Property_Ab_Id + itemData.nPropertyLevel - 1, abilityInfoAdd);
    return true;
}

// Calls `action` with the index, base and added value of each ability. If the calculation fails,
// it calls `actionError` instead, if there is one, with the item's ID.
void TableHelper::GetItemAbility(const _ITEM_DATA& itemData, const AbilityAction& action,
                                 const ErrorAction& actionError)
{
    if (!action) return;
    _ABILITY_INFO base, added;
    if (!GetItemAbility(itemData, base, added)) {
        if (actionError) actionError(itemData.nItemID, 0);
        return;
    }
    for (size_t i = 0; i < _ABILITY_INFO::count; ++i)
        if (i == _ABILITY_INFO::battlePower || base.value[i] + added.value[i] != 0)
            action(static_cast<int32_t>(i), base.value[i], added.value[i]);
}

// Describes an item by these three values alone; all other fields of _ITEM_DATA keep their
// defaults.
void TableHelper::GetItemAbility(int32_t nItemID, int32_t nLevel, int32_t nEnchant, const AbilityAction& action,
                                 const ErrorAction& actionError)
{
    _ITEM_DATA item;
    item.nItemID = nItemID;
    item.nLevel = nLevel;
    item.nEnchant = nEnchant;
    GetItemAbility(item, action, actionError);
}

// Here `abilityInfo` holds the stone's own abilities, and `abilityInfoAdd` only the bonus of its
// level; the overload for items counts both as added. An empty socket succeeds with both clear.
bool TableHelper::GetItemAbility(const _STONE_DATA& stoneData, _ABILITY_INFO& abilityInfo,
                                 _ABILITY_INFO& abilityInfoAdd)
{
    abilityInfo.Clear();
    abilityInfoAdd.Clear();
    if (stoneData.nItemID <= 0) return true;
    Stone stone;
    const bool found = stone.find(stoneData);
    // Comes before the check of `found`, so that a stone whose level row is missing still delivers
    // its base abilities along with false.
    if (stone.ability) abilityInfo = stone.ability->info;
    if (!found || stoneData.nLevel < 1) return found;
    abilityInfoAdd = abilityInfo;
    scale(abilityInfoAdd, stone.rate);
    return true;
}

// Reports level, enchantment and stones independently, each through its own callback, and skips
// those without a callback or without a value. The result is true in every case, so it does not
// tell whether rows were missing.
bool TableHelper::GetItemAbility(const _GIBO_DATA& giboData, const AbilityPairAction& actionLevel,
                                 const AbilityPairAction& actionEnchant, const AbilityPairAction& actionStone)
{
    // Passes on an ability row and its scaled copy. `value` is a pointer so that null can stand
    // for a missing rate row: the base abilities are still reported then, without scaling. Without
    // an ability row, there is no call.
    auto tell = [](const AbilityPairAction& action, int32_t abilityID, const float* value) {
        const auto* ability = tables().mTableGiboAbility.TryGetValue(abilityID);
        if (!ability) return;
        _ABILITY_INFO added;
        if (value) {
            added = ability->info;
            scale(added, rateOf(*value));
        }
        action(ability->info, added);
    };
    if (actionLevel && giboData.nLevel > 0 && giboData.nLevelAbility) {
        const auto* level = tables().mTableGiboLevel.TryGetValue(giboData.nLevel);
        tell(actionLevel, giboData.nLevelAbility, level ? &level->dwEnchant_value : nullptr);
    }
    if (actionEnchant && giboData.nEnchant > 0 && giboData.nEnchantAbility) {
        // The keys start after 1000, so step 3 has the key 1003.
        const auto* enchant = tables().mTableGiboEnchant.TryGetValue(1000 + giboData.nEnchant);
        // Converted to a float variable, because tell() takes a pointer to float.
        const float value = enchant ? static_cast<float>(enchant->dwEnchant_value) : 0;
        tell(actionEnchant, giboData.nEnchantAbility, enchant ? &value : nullptr);
    }
    const auto isFilled = [](const _STONE_DATA& stone) { return stone.nItemID > 0; };
    if (actionStone && std::ranges::any_of(giboData.StoneData, isFilled)) {
        _ABILITY_INFO base, added, stoneBase, stoneAdded;
        for (const _STONE_DATA& stone : giboData.StoneData) {
            // The result can be ignored, because the call clears both records first: an empty
            // socket or an unknown stone adds zeros, and a stone without a level row adds only its
            // base.
            GetItemAbility(stone, stoneBase, stoneAdded);
            base.Add(stoneBase);
            added.Add(stoneAdded);
        }
        actionStone(base, added);
    }
    return true;
}

// Reports the nonzero abilities of one property row, with 0 as the added value. An ID of 0 or
// without a row causes no calls. `action` must be set, since it is called without a check.
void TableHelper::GetItemPropertAbility(int32_t abilityID, const AbilityAction& action)
{
    const auto* row = abilityID ? tables().mTablePropertyAbility.TryGetValue(abilityID) : nullptr;
    if (!row) return;
    for (size_t i = 0; i < _ABILITY_INFO::count; ++i)
        if (row->info.value[i] != 0) action(static_cast<int32_t>(i), row->info.value[i], 0);
}

// ---- Levels and their experience

uint32_t TableHelper::GetItemGradeExp(int32_t nItemID, int32_t level)
{
    // Gives 0 if the item or the level has no row, as well as for a grade outside of 1 to 7.
    const _TABLE_ITEM* item = tables().mTableItem.TryGetValue(nItemID);
    const _TABLE_ITEM_LEVEL* row = item ? tables().mTableItemLevel.TryGetValue(level) : nullptr;
    return row ? experience(*row, item->dwGrade) : 0;
}

// Returns the totals at which levels are reached, with 0 in front as the start of the first level.
// If the rows give 100 and 250, the result is 0, 100, 250. Stones and other items have separate
// level tables.
std::vector<uint64_t> TableHelper::GetItemGradeExpSet(int32_t nItemID)
{
    const _TABLE_ITEM* item = tables().mTableItem.TryGetValue(nItemID);
    // An unknown item gets a single step from 0 to 1.
    if (!item) return {0, 1};
    std::vector<uint64_t> steps{0};
    if (item->dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE)
        addSteps(tables().mTableStoneLevel, item->dwGrade, steps);
    else
        addSteps(tables().mTableItemLevel, item->dwGrade, steps);
    return steps;
}

std::vector<uint64_t> TableHelper::GetTreasureExpSet(int32_t giboID)
{
    std::vector<uint64_t> steps{0};
    if (const _TABLE_GIBO* gibo = tables().mTableGibo.TryGetValue(giboID))
        for (const _TABLE_GIBO_LEVEL* level : tables().mTableGiboLevel.Values())
            steps.push_back(static_cast<uint64_t>(level->dwGibo[gibo->dwGroup_no - 1]));
    return steps;
}

// ---- Requirements of upgrades

const _TABLE_ENCHANT* TableHelper::FindEnchantTable(const _TABLE_ITEM* tbl, int32_t enchant)
{
    // An offset of 0 stands for no item or a material without rows, and prevents a lookup with the
    // bare step as key. Step 7 of a necklace reads row 3007.
    const int32_t start = tbl ? firstEnchant(tbl->dwmaterialType) : 0;
    return start ? tables().mTableEnchant.TryGetValue(start + enchant) : nullptr;
}

const _TABLE_EVOLUTION* TableHelper::FindEvolutionTable(const _TABLE_ITEM* tbl, int32_t grade)
{
    // As above, 0 means that there is nothing to look up. Grade 3 of an armor reads row 203.
    const int32_t start = tbl ? firstEvolution(tbl->dwmaterialType) : 0;
    return start ? tables().mTableEvolution.TryGetValue(start + grade) : nullptr;
}

const _TABLE_STONE_EVOLUTION* TableHelper::FindStoneEvolutionTable(int32_t grade)
{
    // Stones have one range for all, after 100: grade 4 reads row 104.
    return tables().mTableStoneEvolution.TryGetValue(100 + grade);
}

uint32_t TableHelper::GetPriceDestruction(int32_t nItemID)
{
    return GetPriceDestruction(tables().mTableItem.TryGetValue(nItemID));
}

// Returns 0 gold if there is no item or no row for its dwdestruction.
uint32_t TableHelper::GetPriceDestruction(const _TABLE_ITEM* tbl)
{
    const _TABLE_DESTRUCTION* row = tbl ? tables().mTableDestruction.TryGetValue(tbl->dwdestruction) : nullptr;
    return row ? row->dwgold : 0;
}

// Looks up the row by the item's grade and picks the rates by the grade of the sacrifice, the gold
// by the next step. Both indices count from 1 and are not checked, so the caller must keep them
// within the arrays of the row.
void TableHelper::GetItemPropertEnchant(int32_t itemGrade, int32_t nextEnchant, int32_t sacrificeGrade,
                                        float& propertyRate, float& addRate, int32_t& reqGold)
{
    // Stands in for a missing row, so that the code below needs no special case.
    static const _TABLE_PROPERTY_ENCHANT none;
    const _TABLE_PROPERTY_ENCHANT* found = tables().mTablePropertEnchanty.TryGetValue(itemGrade);
    const _TABLE_PROPERTY_ENCHANT& row = found ? *found : none;
    // Converts hundredths of a percent to percent: 2500 becomes 25.
    propertyRate = static_cast<float>(row.dwPropertyRate[sacrificeGrade - 1]) * 0.01f;
    addRate = static_cast<float>(row.dwAddRate[sacrificeGrade - 1]) * 0.01f;
    reqGold = row.dwReqGold[nextEnchant - 1];
}

// Sets all three outputs in any case; without a row, they are empty texts and 0, so no old values
// remain.
bool TableHelper::GetPropertyGroupInfo(int32_t propertyAbility, std::string& szSkillName, std::string& szName,
                                       uint32_t& group)
{
    const _TABLE_PROPERTY_GROUP* row = tables().mTablePropertyGroup.TryGetValue(propertyAbility);
    szSkillName = row ? row->SkillName() : "";
    szName = row ? row->Name() : "";
    group = row ? row->dwProperty_group : 0;
    return row != nullptr;
}

// ---- Items

bool TableHelper::IsItemType(int32_t nItemID, eITEMTYPE itemType)
{
    const _TABLE_ITEM* item = tables().mTableItem.TryGetValue(nItemID);
    return item && item->dwItemType == itemType;
}

bool TableHelper::GetItemByType(eITEMTYPE type, const _TABLE_ITEM*& tblItem)
{
    // Several items can have the type; the first one of the query's result is taken.
    const auto items = tables().Query("dwItemType == {0}", tables().mTableItem, +type);
    tblItem = items.empty() ? nullptr : items.front();
    return tblItem != nullptr;
}

// Returns 0 if a row is missing on the way.
int32_t TableHelper::GetItemPackClassCountType(int32_t itemPackClass)
{
    const auto* pack = tables().mTableItemPackClass.TryGetValue(itemPackClass);
    const auto* group = pack ? tables().mTableItemPackClass02.TryGetValue(pack->dwRSwordMan) : nullptr;
    return group ? group->dwCountType : 0;
}

// Follows the pack to a choice, and from there only the first of its item groups. If a link is
// missing, the count is 1.
int32_t TableHelper::GetItemPackClassCount(int32_t itemPackClass)
{
    const auto* pack = tables().mTableItemPackClass.TryGetValue(itemPackClass);
    const auto* choice = pack ? tables().mTableItemPackClass01.TryGetValue(pack->dwRSwordMan) : nullptr;
    const auto* group = choice ? tables().mTableItemPackClass02.TryGetValue(choice->dwItemGroupIndex[0]) : nullptr;
    return group ? group->dwCount : 1;
}

// The level selects the link group, whose row holds the count. Without one, the count is 1.
int32_t TableHelper::GetItemPackLevelCount(int32_t itemPackLevel, int32_t level)
{
    const auto* pack = tables().mTableItemPackLevel.TryGetValue(itemPackLevel);
    const auto* count = pack ? tables().mTableItemPackLevelCount.TryGetValue(pack->GetLinkGroup(level)) : nullptr;
    return count ? count->dwRandomCount : 1;
}

// Adds up dwPassiveUp of all stones in the item. Sockets whose ID has no item row add nothing.
int32_t TableHelper::GetStoneInfo_PassiveUp(const _ITEM_DATA& itemData)
{
    uint32_t sum = 0;
    for (const _STONE_DATA& stone : itemData.StoneData)
        if (const _TABLE_ITEM* item = tables().mTableItem.Find(stone.nItemID)) sum += item->dwPassiveUp;
    return static_cast<int32_t>(sum);
}
