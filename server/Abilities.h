#pragma once

// What a character can do, by where it comes from. The client adds it up in the same way, and tells what another item
// would change.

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
/// All of them together, with the equipment of the present preset or of another.
_ABILITY_INFO abilitiesOf(const Player& player);
_ABILITY_INFO abilitiesOf(const Player& player, const _DECK_DATA& preset);
/// As _USER_DATA::nArenaDeckPreset.
constexpr int32_t noPreset = -1;
/// In its preset for the single arena.
std::array<float, +eABILITY::TOTAL_ABILITY> abilitiesInArena(const Player& player);
/// Of all characters of the account: each makes all of them stronger by a ten-thousandth.
int32_t levelsOfAccount(const Player& player);
/// While it lasts, passive skills give nothing.
bool sealsPassives(const _TABLE_AURA& aura);
/// What it takes to reach a grade, and what that gives; null when nobody can.
const _TABLE_GradeUp* gradeUp(TableManager& tables, eCLASS wclass, int32_t grade);
} // namespace server
