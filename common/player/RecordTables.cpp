/*
 * Connects records with the table rows that describe them, by taking an id from the record,
 * finding its row and, where needed, following an id in that row to a second table. Output
 * pointers are assigned on failure too, so callers may test them after a false result. The
 * returned bool is mostly the first row's pointer converted, so true says nothing about the second
 * row.
 */
#include "player/RecordTables.h"

#include "net/protocol/records/Creatures.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

namespace
{
bool findPassive(const _PASSIVE_DATA& passive, const _TABLE_PASSIVE*& row, uint32_t _TABLE_PASSIVE::*abilityID,
                 const _TABLE_PASSIVE_ABILITY*& ability)
{
    // `abilityID` selects the column of the passive's row that holds the ability's id, which lets
    // normal and mentor abilities share this lookup.
    row = tables().mTablePassive.Find(passive.nPassiveID);
    ability = row ? tables().mTablePassiveAbility.Find(row->*abilityID) : nullptr;
    return row;
}
} // namespace

bool TryGetTable(const _ITEM_DATA& item, const _TABLE_ITEM*& row)
{
    row = tables().mTableItem.Find(item.nItemID);
    return row;
}

bool TryGetTable(const _STONE_DATA& stone, const _TABLE_ITEM*& row)
{
    row = tables().mTableItem.Find(stone.nItemID);
    return row;
}

bool TryGetTable(const _GIBO_DATA& treasure, const _TABLE_GIBO*& row)
{
    row = tables().mTableGibo.Find(treasure.nID);
    return row;
}

bool TryGetTable(const _MONSTER_BOOK_DATA& data, const _TABLE_MonsterBook_Ability*& current,
                 const _TABLE_MonsterBook_Ability*& next)
{
    current = next = nullptr;
    const _TABLE_MonsterBook* row = tables().mTableMonsterBook.Find(data.nMonsterID);
    if (!row) return false;
    // The index is the level. Level 3 gives `dwAbility3` as the current and `dwAbility4` as the
    // next ability; at level 5 both are `dwAbility5`.
    const uint32_t abilities[] = {
        0, row->dwAbility1, row->dwAbility2, row->dwAbility3, row->dwAbility4, row->dwAbility5};
    auto ofLevel = [&](int64_t level) {
        return tables().mTableMonsterBookAbility.Find(abilities[std::clamp<int64_t>(level, 0, 5)]);
    };
    current = ofLevel(data.nLevel);
    // Widened before adding 1, so that the highest int32 level cannot overflow before it is
    // clamped.
    next = ofLevel(int64_t(data.nLevel) + 1);
    return true;
}

bool TryGetTableSkill(const _ITEM_DATA& item, const _TABLE_ITEM*& row, const _TABLE_SKILL*& skill)
{
    // `row` may be set even when this returns false, namely if the item exists but its skill does
    // not.
    skill = TryGetTable(item, row) ? tables().mTableSkill.Find(row->dwUseSkillID) : nullptr;
    return skill;
}

bool TryGetTableAbility(const _ITEM_DATA& item, const _TABLE_ITEM*& row, const _TABLE_ITEM_ABILITY*& ability)
{
    ability = TryGetTable(item, row) ? tables().mTableItemAbility.Find(row->dwItem_Ability_index) : nullptr;
    return row;
}

bool TryGetTableRandomAbility(const _ITEM_DATA& item, const _TABLE_ITEM_ABILITY*& ability)
{
    const _TABLE_ITEM* row;
    ability = TryGetTable(item, row) ? tables().mTableItemAbility.Find(row->dwItem_Random_Ability_index) : nullptr;
    return row;
}

bool TryGetTableAbility(const _CREATURE_PC& creature, const _TABLE_CREATURE_ABILITY*& ability)
{
    const _TABLE_CREATURE* row =
        TableHelper::FindCreatureTable(+creature.eClass, +creature.eFaction, +creature.eGender, creature.nLevel);
    // Ability rows of a character type are numbered consecutively from its level 1. With
    // `dwAbility_index` 501, level 1 uses row 501 and level 10 uses row 510.
    ability = row ? tables().mTableCreatureAbility.Find(creature.nLevel + row->dwAbility_index - 1) : nullptr;
    return row;
}

bool TryGetTableAbility(const _PASSIVE_DATA& passive, const _TABLE_PASSIVE*& row,
                        const _TABLE_PASSIVE_ABILITY*& ability)
{
    return findPassive(passive, row, &_TABLE_PASSIVE::dwability_Id1, ability);
}

bool TryGetTableTeacherAbility(const _PASSIVE_DATA& passive, const _TABLE_PASSIVE*& row,
                               const _TABLE_PASSIVE_ABILITY*& ability)
{
    // `findPassive` succeeds as soon as the passive's row exists, so a missing mentor ability
    // needs its own check. That check reads `row` and must come second.
    return findPassive(passive, row, &_TABLE_PASSIVE::dw_teacher, ability) && row->dw_teacher != 0;
}

bool TryGetTableAbility(const _PET_DATA& pet, const _TABLE_Pet*& row, const _TABLE_PetAbility*& ability)
{
    row = tables().mTablePet.Find(pet.nPetID);
    // The pet's level is the index itself, without an offset.
    ability = row ? tables().mTablepetAbility.Find(row->petinfo[pet.nLevel].ability) : nullptr;
    return row;
}
