#pragma once

// Finds the game table rows that belong to a record:
//
//     if (const _TABLE_ITEM* row; TryGetTable(item, row)) label->setText(row->ItemName());
//
// Functions with several rows return whether the first was found; the others may still be null.

struct _CREATURE_PC;
struct _GIBO_DATA;
struct _ITEM_DATA;
struct _MONSTER_BOOK_DATA;
struct _PASSIVE_DATA;
struct _PET_DATA;
struct _STONE_DATA;
struct _TABLE_CREATURE;
struct _TABLE_CREATURE_ABILITY;
struct _TABLE_GIBO;
struct _TABLE_ITEM;
struct _TABLE_ITEM_ABILITY;
struct _TABLE_MonsterBook;
struct _TABLE_MonsterBook_Ability;
struct _TABLE_PASSIVE;
struct _TABLE_PASSIVE_ABILITY;
struct _TABLE_Pet;
struct _TABLE_PetAbility;
struct _TABLE_SKILL;

bool TryGetTable(const _ITEM_DATA& item, const _TABLE_ITEM*& row);
bool TryGetTable(const _STONE_DATA& stone, const _TABLE_ITEM*& row);
bool TryGetTable(const _GIBO_DATA& treasure, const _TABLE_GIBO*& row);
/// Finds the monster's abilities at the current and the next level. For levels above 5, finds those of level 5.
bool TryGetTable(const _MONSTER_BOOK_DATA& data, const _TABLE_MonsterBook_Ability*& current,
                 const _TABLE_MonsterBook_Ability*& next);

/// Finds the skill that the item casts when used. True only if both rows exist.
bool TryGetTableSkill(const _ITEM_DATA& item, const _TABLE_ITEM*& row, const _TABLE_SKILL*& skill);

bool TryGetTableAbility(const _ITEM_DATA& item, const _TABLE_ITEM*& row, const _TABLE_ITEM_ABILITY*& ability);
bool TryGetTableRandomAbility(const _ITEM_DATA& item, const _TABLE_ITEM_ABILITY*& ability);
bool TryGetTableAbility(const _CREATURE_PC& creature, const _TABLE_CREATURE_ABILITY*& ability);
bool TryGetTableAbility(const _PASSIVE_DATA& passive, const _TABLE_PASSIVE*& row,
                        const _TABLE_PASSIVE_ABILITY*& ability);
/// Finds the abilities that a passive skill grants in a mentor group, by its `dw_teacher`. False if it grants none.
bool TryGetTableTeacherAbility(const _PASSIVE_DATA& passive, const _TABLE_PASSIVE*& row,
                               const _TABLE_PASSIVE_ABILITY*& ability);
bool TryGetTableAbility(const _PET_DATA& pet, const _TABLE_Pet*& row, const _TABLE_PetAbility*& ability);
