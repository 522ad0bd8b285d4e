#pragma once

#include "engine/DateTime.h"
#include "tables/rows/AbilityInfo.h"

struct _EFFECT_DATA;
struct _TABLE_EFFECTGOODS;

namespace server
{
class Player;

/// Whether the player owns the effect and its time is not over.
bool isRunning(const _EFFECT_DATA& effect, DateTime now);
/// Returns the abilities of all appearance effects that the player owns. Expired effects still give weaker abilities.
_ABILITY_INFO abilitiesOfEffects(const Player& player);
/// Sends the player's visible effects to all players in `player.zone()`.
void showEffects(Player& player);
/// Takes off expired effects.
void endEffects(Player& player);
/// Adds an effect, or restarts the time of an owned one. Throws Refusal if there is no free slot for a new effect.
_EFFECT_DATA& beginEffect(Player& player, const _TABLE_EFFECTGOODS& goods);
/// Returns the table row of an owned effect. Throws Refusal if the player does not have it or it has expired.
const _TABLE_EFFECTGOODS& runningEffect(Player& player, int32_t serial);
} // namespace server
