#pragma once

// Texts about items and their requirements, used by several panels.

#include "net/protocol/Enums.h"

#include <string>

struct _DATETIME;
struct _ITEM_DATA;
struct _TABLE_ITEM;
struct _TABLE_SKILL_BOOK;

namespace ItemTexts
{
/// Whether `type` is equipment, a costume or a socket stone. False for aura items, such as lanterns, although they can be
/// equipped.
bool IsEquipment(eITEMTYPE type);

/// Returns the required class as text, in red if the player has another one. Empty: no requirement.
std::string Class(eCLASS wanted);
/// Returns the required level as text, in red if the player has not reached it.
std::string NeedLevel(int32_t level);
/// Returns the required grade as text, in red if the player has not reached it.
std::string NeedGrade(int32_t grade);

/// Returns the item's description. For a skill book or its material, adds the description of the skill. For a skill book, also
/// adds a note if the player has learned the skill.
std::string Description(const _TABLE_ITEM& row);
/// Returns the skill book row for an item, or null if the item is not a skill book.
const _TABLE_SKILL_BOOK* SkillBook(const _TABLE_ITEM& row);
/// Returns the item's name, and a list of its upgrades.
std::string Improved(const _ITEM_DATA& item);
/// Returns the time until the item expires, or that it has expired. Empty for a permanent item.
std::string TimeLeft(const _DATETIME& expiry);
} // namespace ItemTexts
