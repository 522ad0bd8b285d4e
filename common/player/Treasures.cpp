/*
 * Searches, updates and evolves treasures. Lookups by group and updates depend on the numbering of
 * ids, in which treasure 203 belongs to group 200 and 204 is its next stage.
 */
#include "player/Treasures.h"

#include "core/StringMng.h"
#include "player/Items.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"

Held<_GIBO_DATA> GetEnable(const TreasureSlots& treasures)
{
    return treasures.find([](const _GIBO_DATA& treasure) { return treasure.nEnable != 0; });
}

Held<_GIBO_DATA> GetGiboData(const TreasureSlots& treasures, int32_t group)
{
    // For id 203 this computes 203 - 3 = 200. Treasures at level 0 are not owned and are skipped.
    return treasures.find(
        [&](const _GIBO_DATA& treasure) { return treasure.nLevel > 0 && treasure.nID - treasure.nID % 100 == group; });
}

void Update(TreasureSlots& treasures, const TreasureSlots& newData)
{
    // The key is the group, not the id, so that a treasure evolving from 203 to 204 still matches
    // its old record.
    treasures.merge(newData, [](const _GIBO_DATA& treasure) { return treasure.nID / 100; });
}

Held<_GIBO_DATA> NextEvolution(const _GIBO_DATA& treasure)
{
    const _TABLE_GIBO* row = TableManager::instance()->mTableGibo.Find(treasure.nID + 1);
    if (!row) return nullptr;
    // Builds a separate record and leaves the player's treasures unchanged. The stones carry over,
    // and the enchant ability only if the treasure already had one. Fields not named here, such as
    // `nExp`, start at their defaults.
    return std::make_shared<_GIBO_DATA>(
        _GIBO_DATA{.nID = static_cast<int32_t>(row->dwID),
                   .nLevel = 1,
                   .nLevelAbility = row->dwLevel_Ab_id,
                   .nEnchantAbility = treasure.nEnchantAbility != 0 ? row->dwEnchant_Ab_id : 0,
                   .nSkillAbility = row->dwSkill_id,
                   .StoneData = treasure.StoneData});
}

std::string ToString2(const _GIBO_DATA& treasure)
{
    return StringMng::Format("ID:{0},Enchant:{1},Exp:{2},Level:{3},Enable:{4},LevelAb:{5},EnchantAb:{6},SkillAb:{7},"
                             "Stone:{8}",
                             treasure.nID, treasure.nEnchant, treasure.nExp, treasure.nLevel, treasure.nEnable,
                             treasure.nLevelAbility, treasure.nEnchantAbility, treasure.nSkillAbility,
                             ToString2(treasure.StoneData));
}
