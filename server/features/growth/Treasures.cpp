/*
 * Keeps a player's treasures in line with the level and the tables, and derives abilities and
 * collected experience from them. Each type has a fixed place in GiboData, and its ids are type *
 * 100 + stage. addMissingTreasures() visits these places and lets setStage() copy the ability ids
 * from the table row; abilitiesOfTreasures() later resolves them for the one treasure that is
 * enabled. Experience takes a separate path: gatherExperience() asks gatheringStone() for the
 * active stone in the inventory and adds to it.
 */
#include "server/features/growth/Treasures.h"

#include "player/Items.h"
#include "player/Treasures.h"
#include "player/UserItems.h"
#include "server/GameService.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"

using namespace server;
using enum eITEMTYPE;

void server::setStage(_GIBO_DATA& treasure, const _TABLE_GIBO& row)
{
    treasure.nID = static_cast<int32_t>(row.dwID);
    treasure.nLevelAbility = row.dwLevel_Ab_id;
    treasure.nEnchantAbility = row.dwEnchant_Ab_id;
    treasure.nSkillAbility = row.dwSkill_id;
}

// The type is not checked: it must be from 1 to the size of GiboData.
_GIBO_DATA& server::treasureOf(Player& player, int32_t type)
{
    return player.record.GiboData[static_cast<size_t>(type - 1)];
}

void server::addMissingTreasures(Player& player)
{
    const auto last = static_cast<int32_t>(player.record.GiboData.size());
    // One treasure per five levels, but at least one: level 3 gives 1, level 23 gives 4. The upper
    // limit leaves out the last type, which therefore is not unlocked by level.
    const int32_t owned = std::clamp(player.point(ePOINT::LEVEL) / 5, 1, last - 1);
    for (int32_t type = 1; type <= last; ++type) {
        _GIBO_DATA& treasure = treasureOf(player, type);
        // New treasures start at the first stage. A stage missing from the tables is replaced by the highest one below it.
        const int32_t first = type * 100 + 1;
        // For type 2, an empty place starts at 201. If the player has 204 and the table has
        // neither 204 nor 203, the result is 202.
        int32_t stage = std::max(treasure.nID, first);
        while (stage > first && !player.service.tables.mTableGibo.Find(stage)) --stage;
        const _TABLE_GIBO* const row = player.service.tables.mTableGibo.Find(stage);
        if (row && stage != treasure.nID) setStage(treasure, *row);
        // Unlocking means level 1. std::max keeps a higher level, so repeated calls do no harm to
        // progress.
        if (treasure.nID != 0 && type <= owned) treasure.nLevel = std::max(treasure.nLevel, 1);
    }
}

void server::fillTreasures(Player& player)
{
    // Copies the progress only. The id and the ability ids stay, so addMissingTreasures() has to
    // run first.
    const auto own = [&player](int32_t type, const _GIBO_DATA& state) {
        _GIBO_DATA& treasure = treasureOf(player, type);
        treasure.nLevel = state.nLevel;
        treasure.nExp = state.nExp;
        treasure.nEnchant = state.nEnchant;
        treasure.nEnable = state.nEnable;
        treasure.StoneData = state.StoneData;
    };
    own(1, {.nEnchant = 2, .nExp = 510, .nLevel = 6, .nEnable = 1, .StoneData = {{{.nItemID = 6101, .nLevel = 1}}}});
    own(2, {.nEnchant = 1, .nExp = 60, .nLevel = 2});
    own(3, {.nLevel = 1});
    own(5, {.nEnchant = 6, .nExp = 14355, .nLevel = 30});
    for (const auto& [stone, exp] : {std::pair(8701, 0), {8701, 100}, {8702, 250}, {8703, 1500}})
        player.give(stone).nExp = exp;
    for (const auto& [item, count] : {std::pair(8711, 40), {8712, 12}, {8721, 4}}) player.give(item, count);
    player.updateAbilities();
}

_ABILITY_INFO server::abilitiesOfTreasures(const Player& player)
{
    _ABILITY_INFO all;
    const auto add = [&all](const _ABILITY_INFO& base, const _ABILITY_INFO& added) {
        all.Add(base);
        all.Add(added);
    };
    const auto treasure = GetEnable(player.record.GiboData);
    if (!treasure) return all;
    // The same function receives all three groups of abilities, so everything ends up in one sum.
    TableHelper::GetItemAbility(*treasure, add, add, add);
    TableManager& tables = player.service.tables;
    const _TABLE_PASSIVE* const skill = tables.mTablePassive.Find(treasure->nSkillAbility);
    if (const auto* row = skill ? tables.mTablePassiveAbility.Find(skill->dwability_Id1) : nullptr) all.Add(row->info);
    return all;
}

_ITEM_DATA* server::gatheringStone(Player& player)
{
    const auto stones = GetItemData_ItemTypes(player.record, ITEMTYPE_GIBO_STONE);
    const auto stone = std::ranges::find_if(stones, [](const auto& each) { return EchoStone::gathers(*each); });
    return stone == stones.end() ? nullptr : stone->get();
}

const _ITEM_DATA* server::gatherExperience(Player& player, int32_t amount)
{
    _ITEM_DATA* const stone = gatheringStone(player);
    if (!stone) return nullptr;
    // Experience above the limit is lost: with 950 stored, a gain of 100 and a limit of 1000, the
    // stone ends at 1000.
    stone->nExp = std::min(stone->nExp + amount, static_cast<int32_t>(player.rowOf(*stone).dwItemexp));
    return stone;
}
