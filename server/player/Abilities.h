#pragma once

// Abilities (stats) of a character, by their source. The client adds them up in the same way, to preview a change of equipment.

#include "tables/rows/AbilityInfo.h"

struct _DECK_DATA;
struct _PACKET_RESPONSE_ABILITY_INFO;
struct _TABLE_AURA;
struct _TABLE_GradeUp;
class TableManager;
enum class eCLASS : int32_t;

namespace server
{
class Player;

_PACKET_RESPONSE_ABILITY_INFO abilitySources(const Player& player);
/// Returns the player's total abilities, with the equipment of the current preset.
_ABILITY_INFO abilitiesOf(const Player& player);
/// Returns the player's total abilities, with the equipment of `preset`.
_ABILITY_INFO abilitiesOf(const Player& player, const _DECK_DATA& preset);
/// Value of _USER_DATA::nArenaDeckPreset for no preset.
constexpr int32_t noPreset = -1;
/// Returns the player's total abilities with the equipment for the single arena.
std::array<float, +eABILITY::TOTAL_ABILITY> abilitiesInArena(const Player& player);
/// Returns the sum of the levels of all characters of the player's account; 0 for an NPC.
int32_t levelsOfAccount(const Player& player);
/// Whether this aura disables passive skills.
bool sealsPassives(const _TABLE_AURA& aura);
/// Returns the requirements and abilities of a class grade. Null if the grade does not exist.
const _TABLE_GradeUp* gradeUp(TableManager& tables, eCLASS wclass, int32_t grade);
} // namespace server
