#pragma once

// What several panels say of an item, and of what it asks of the player.

#include "net/protocol/Enums.h"

#include <string>

struct _DATETIME;
struct _ITEM_DATA;
struct _TABLE_ITEM;
struct _TABLE_SKILL_BOOK;

namespace ItemTexts
{
/// It has abilities: something to wear, or a stone for that.
bool IsEquipment(eITEMTYPE type);

/// Such texts are red for what the player is not, or has not reached. Empty: everybody can use it.
std::string Class(eCLASS wanted);
std::string NeedLevel(int32_t level);
std::string NeedGrade(int32_t grade);

/// What it is for, and for what teaches a skill, what that does, and whether the player knows it.
std::string Description(const _TABLE_ITEM& row);
/// Of an item that teaches a skill; null for any other.
const _TABLE_SKILL_BOOK* SkillBook(const _TABLE_ITEM& row);
/// Its name, and what has been put into it.
std::string Improved(const _ITEM_DATA& item);
/// How long an item still lasts, or that its time is over; empty for one that has no end.
std::string TimeLeft(const _DATETIME& expiry);
} // namespace ItemTexts
