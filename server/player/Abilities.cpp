/*
 * Computes a character's abilities by collecting one array of values for each source and then
 * adding the arrays up. sources() fills the response packet from the player's record, the given
 * preset and the game tables; sumOf() turns that packet into totals, including percentages and
 * rounding. abilitiesOf() returns only the totals, while abilitySources() keeps the packet and
 * runs sumOf() twice to isolate what character levels contribute. The player is read through a
 * const reference throughout, so storing or sending a result is left to the callers. In the table
 * lookups here, a missing row adds nothing.
 */
#include "server/player/Abilities.h"

#include "net/protocol/packets/Player.h"
#include "player/AbilitySum.h"
#include "player/Items.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/Titles.h"
#include "player/UserItems.h"
#include "server/features/arena/Arenas.h"
#include "server/features/growth/Books.h"
#include "server/features/growth/MonsterBooks.h"
#include "server/features/growth/Treasures.h"
#include "server/features/social/Couples.h"
#include "server/features/social/Mentors.h"
#include "server/GameService.h"
#include "server/player/AppearanceEffects.h"
#include "server/SharedState.h"
#include "tables/OtherTables.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"

namespace server
{
namespace
{
/// Returns the abilities of equipped items, with their set bonuses. Expired items add nothing.
_ABILITY_INFO abilitiesOfWorn(const Player& player, std::span<const int32_t> serials)
{
    const _USER_DATA& record = player.record;
    AbilitySum sets;
    std::vector<std::pair<uint32_t, _ABILITY_INFO>> pieces;
    for (const int32_t serial : serials) {
        // Empty slots and serials that are not found both become a default _ITEM_DATA, so the
        // check of the row and its abilities below is the only exit.
        const auto worn = serial ? GetItemData(record, serial) : nullptr;
        const _ITEM_DATA item = worn ? AsItCounts(*worn, player.service.now()) : _ITEM_DATA();
        const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(item.nItemID);
        _ABILITY_INFO base, added;
        if (!row || !TableHelper::GetItemAbility(item, base, added)) continue;
        base.Add(added);
        sets.SetItem_Add(row->dwitem_Set_item_Ab_Id, item.nEnchant);
        // The pieces are kept apart until the loop ends, because whether a set is complete, and
        // how much it raises its pieces, is known only after every item has been seen.
        pieces.emplace_back(row->dwitem_Set_item_Ab_Id, base);
    }
    int32_t completeSet = -1, raised = 0;
    _ABILITY_INFO all = sets.SetItem_GetAbility(completeSet, raised);
    for (auto& [set, abilities] : pieces) {
        // `raised` counts ten-thousandths: 500 multiplies the pieces of the complete set by 1.05.
        // The set id is unsigned, and std::cmp_equal keeps the initial -1 from matching
        // 4294967295, as it would with ==.
        if (std::cmp_equal(set, completeSet)) abilities.Multiply(1 + static_cast<float>(raised) * 0.0001f);
        all.Add(abilities);
    }
    return all;
}

// Equipment and costumes are added up in separate calls, each with its own AbilitySum, so a set
// cannot be completed by mixing pieces of both.
_ABILITY_INFO abilitiesOfItems(const Player& player, const _DECK_DATA& preset)
{
    _ABILITY_INFO all = abilitiesOfWorn(player, preset.nEquipItem);
    all.Add(abilitiesOfWorn(player, preset.nEquipCostume));
    return all;
}

/// Returns the levels that the stones in these costumes add to passive skills.
int32_t passiveLevelsOf(const _USER_DATA& record, std::span<const int32_t> costumes, DateTime now)
{
    int32_t levels = 0;
    for (const int32_t serial : costumes)
        if (const auto costume = serial ? GetItemData(record, serial) : nullptr)
            levels += TableHelper::GetStoneInfo_PassiveUp(AsItCounts(*costume, now));
    return levels;
}

/// Returns the abilities of the passive skills, both the player's own and those from the mentor group. All are 0 while an aura
/// disables passive skills.
_ABILITY_INFO abilitiesOfPassives(const Player& player, const _DECK_DATA& preset)
{
    TableManager& tables = player.service.tables;
    const _USER_DATA& record = player.record;
    _ABILITY_INFO all;
    const bool areSealed = std::ranges::any_of(record.AuraData, [&](const _AURA_DATA& aura) {
        const _TABLE_AURA* const row = aura.nAuraID ? tables.mTableAura.Find(aura.nAuraID) : nullptr;
        return row && sealsPassives(*row);
    });
    if (areSealed) return all;
    // The lookup takes two steps: the passive's row names the row that holds its abilities. If
    // either is missing, the passive adds nothing.
    const auto add = [&](int32_t id) {
        const _TABLE_PASSIVE* const row = tables.mTablePassive.Find(id);
        const auto* const ability = row ? tables.mTablePassiveAbility.Find(row->dwability_Id1) : nullptr;
        if (ability) all.Add(ability->info);
    };
    const int32_t raised = passiveLevelsOf(record, preset.nEquipCostume, player.service.now());
    // Levels of a passive skill have consecutive ids, so adding levels means adding to the id:
    // with `raised` at 2, passive 1203 counts as 1205. Passives from the mentor group are not
    // raised by the player's costumes.
    for (const _PASSIVE_DATA& passive : record.PassiveData) add(passive.nPassiveID + raised);
    for (const _PASSIVE_DATA& passive : passivesOfMentors(player)) add(passive.nPassiveID);
    return all;
}

/// Returns the abilities of stars and constellations.
_ABILITY_INFO abilitiesOfStars(TableManager& tables, const _USER_DATA& record)
{
    _ABILITY_INFO all;
    const auto add = [&](int32_t id, int32_t level) {
        // Levels count from 1, so level 3 reads star->level[2]. Level 0 has to be stopped here,
        // since the index below would otherwise wrap around to a huge number.
        const _TABLE_STAR* const star = id != 0 && level > 0 ? tables.mTableStar.Find(id) : nullptr;
        if (!star) return;
        const auto* const row = tables.mTableStarAbility.Find(star->level[static_cast<size_t>(level - 1)].ability);
        if (row) all.Add(row->info);
    };
    for (const _STAR_SIGN& sign : record.StarSign) {
        add(sign.nStarCategory, sign.nStarSignLevel);
        for (const _STAR_PIECE& piece : sign.StarPiece) add(piece.nStarID, piece.nStarPieceLevel);
    }
    return all;
}

// Fills one array for each source, without applying percentages. fHaveCharaterAbility is not set
// here, because it can only be derived from finished totals: see abilitySources().
_PACKET_RESPONSE_ABILITY_INFO sources(const Player& player, const _DECK_DATA& preset)
{
    TableManager& tables = player.service.tables;
    const OtherTables own(tables);
    const _USER_DATA& record = player.record;
    // Adds the values of a table row to an array of the packet, element by element. It accepts
    // null, so results of Find() can be passed without a check.
    const auto with = [](auto& abilities, const auto* row) {
        if (row) std::ranges::transform(abilities, row->info.value, abilities.begin(), std::plus());
    };
    _PACKET_RESPONSE_ABILITY_INFO all;
    // Row ids combine class and level: class 3 at level 45 has the row 300045.
    with(all.fBaseAbility, tables.mTableCreatureAbility.Find(+record.eClass * 100'000 + record.nPoint[+ePOINT::LEVEL]));
    all.fItemAbility = abilitiesOfItems(player, preset).value;
    all.fPetAbility = player.petAbilities().value;
    all.fStarAbility = abilitiesOfStars(tables, record).value;
    all.fTitleAbility = AbilitiesOfTitles(record).value;
    // Grades, achievements and the arena work alike: the grade's row only names the ability row,
    // which takes a second lookup.
    if (const auto* const grade = gradeUp(tables, record.eClass, record.nPoint[+ePOINT::GRADE]))
        with(all.fGradeAbility, tables.mTableGradeAbility.Find(grade->dwgrade_ab1));
    if (const auto* const grade = tables.mTableAchieveGrade.Find(record.nPoint[+ePOINT::ACHIEVEGRADE]))
        with(all.fAchieveAbility, tables.mTableAchieveAbility.Find(grade->dwAchieveAbility));
    if (const auto* const arena = findArenaRecord(record, eZONETYPE::ZONETYPE_ARENA))
        if (const auto* const grade = tables.mTableArenaGrade.Find(arena->nHonorGrade))
            with(all.fArenaAbility, tables.mTableArenaAbility.Find(grade->dwArenaAbility));
    all.fMonsterBookAbility = abilitiesOfMonsters(record).value;
    _ABILITY_INFO added = abilitiesOfTreasures(player); // clients ignore fTreasureAbility
    // The packet has no array of its own for couples, so their abilities share fAddAbility with
    // the treasures.
    added.Add(abilitiesOfCouple(player));
    all.fAddAbility = added.value;
    all.fClothBookAbility = abilitiesOfCostumes(record).value;
    all.fEffectAbility = abilitiesOfEffects(player).value;
    all.fPassiveAbility = abilitiesOfPassives(player, preset).value;
    for (const _AURA_DATA& aura : record.AuraData)
        if (const _TABLE_AURA* const row = aura.nAuraID ? tables.mTableAura.Find(aura.nAuraID) : nullptr;
            row && !player.hasExpired(aura.DateTime)) // expired auras stay in the record for a moment
            with(all.fAuraAbility, tables.mTableAuraAbility.Find(row->dwability_Id1));
    // This is a plain sum of levels, not an array of abilities. sumOf() converts it to a
    // percentage.
    all.nHaveCharLevel = levelsOfAccount(player);
    return all;
}
} // namespace

int32_t levelsOfAccount(const Player& player)
{
    int32_t levels = 0;
    // Uses the directory entries of the characters, so those that are not loaded count too.
    if (isPerson(player))
        for (const Character* each : player.service.characters(player.account)) levels += each->level;
    return levels;
}

bool sealsPassives(const _TABLE_AURA& aura) { return aura.dwType == 507; }

const _TABLE_GradeUp* gradeUp(TableManager& tables, eCLASS wclass, int32_t grade)
{
    const auto rows = tables.Query("dwClass == {0} and dwgrade_no == {1}", tables.mTableGradeUp, +wclass, grade);
    return rows.empty() ? nullptr : rows[0];
}

_ABILITY_INFO abilitiesOf(const Player& player) { return abilitiesOf(player, CurrentDeck(player.record)); }

std::array<float, +eABILITY::TOTAL_ABILITY> abilitiesInArena(const Player& player)
{
    const _DECK_DATA& preset = ArenaDeck(player.record);
    // Compares addresses, not contents: if the arena uses the current preset, the totals already
    // stored in the record are returned without a new calculation. They are only as recent as the
    // last update of fAbility.
    if (&preset == &CurrentDeck(player.record)) return player.record.fAbility;
    const OtherTables own(player.service.tables);
    return abilitiesOf(player, preset).value;
}

// Adds up the sources and applies the steps that need the whole sum, in this order: percentages,
// rounding, then the addition for NPCs. Everything that percentages should affect must be added
// before CalculatePercent().
static _ABILITY_INFO sumOf(const Player& player, const _PACKET_RESPONSE_ABILITY_INFO& from)
{
    _ABILITY_INFO all;
    // A new source must be listed here as well as filled in sources(), or clients would receive it
    // without it counting in the totals. fHaveCharaterAbility is left out because the levels
    // already enter through `playereffect` below.
    for (const auto* source :
         {&from.fBaseAbility, &from.fItemAbility, &from.fPetAbility, &from.fStarAbility, &from.fTitleAbility,
          &from.fGradeAbility, &from.fAchieveAbility, &from.fArenaAbility, &from.fMonsterBookAbility,
          &from.fClothBookAbility, &from.fPassiveAbility, &from.fAuraAbility, &from.fAddAbility, &from.fEffectAbility})
        all.Add({.value = *source});
    // Items worn by summoned pets are not in the packet's arrays, so they are added from the
    // record. Each pet has its own call, which keeps sets from spanning several pets.
    for (const int32_t id : player.record.nSummonPet)
        if (const auto pet = id ? GetPet(player.record, id) : nullptr)
            all.Add(abilitiesOfWorn(player, pet->nEquipPetItem));
    AbilitySum sum;
    // One level counts as a ten-thousandth: 300 levels on the account give 0.03.
    sum.playereffect = static_cast<float>(from.nHaveCharLevel) * 0.0001f;
    sum.CalculatePercent(all);
    // Clients show whole numbers: with a fraction, a healed player would still lack part of a point.
    for (size_t i = 0; i < +eABILITY::HEALTH_POINT_PERCENT; ++i) all.value[i] = std::trunc(all.value[i]);
    // Battle power does not include skills, and NPC masters of the arena have more of them than players of equal power. With
    // this addition, it equals that of a player who wins half of the fights.
    constexpr int32_t ofSkills = 20; // for each level
    // An NPC of level 50 gets 20 * 50 = 1000 more battle power. Adding it after the percentages
    // keeps them from raising it.
    if (!isPerson(player))
        all.value[_ABILITY_INFO::battlePower] += static_cast<float>(ofSkills * player.record.nPoint[+ePOINT::LEVEL]);
    return all;
}

_ABILITY_INFO abilitiesOf(const Player& player, const _DECK_DATA& preset)
{
    return sumOf(player, sources(player, preset));
}

// Returns the sources for the current preset, together with the share that comes from the
// account's character levels.
_PACKET_RESPONSE_ABILITY_INFO abilitySources(const Player& player)
{
    _PACKET_RESPONSE_ABILITY_INFO all = sources(player, CurrentDeck(player.record)), withoutLevels = all;
    withoutLevels.nHaveCharLevel = 0;
    // Levels act as a percentage of the other abilities, so their share cannot be calculated
    // alone. It is the difference between the totals with and without them; whatever does not
    // depend on levels, such as the addition for NPCs, cancels out.
    _ABILITY_INFO ofLevels = sumOf(player, all);
    ofLevels.Subtract(sumOf(player, withoutLevels));
    all.fHaveCharaterAbility = ofLevels.value;
    return all;
}
} // namespace server
