#pragma once

#include "tables/rows/AbilityInfo.h"

struct _EFFECT_DATA;
struct _TABLE_EFFECTGOODS;

namespace server
{
class Player;

/// What all appearance effects give a player who owns them: those whose time is over a little, too.
_ABILITY_INFO abilitiesOfEffects(const Player& player);
/// Everybody sees which ones he wears.
void showEffects(Player& player);
/// Those whose time is over come off.
void endEffects(Player& player);
/// Its time begins, for whoever owns it already, too. Refuses when there is no room for another one.
_EFFECT_DATA& beginEffect(Player& player, const _TABLE_EFFECTGOODS& goods);
/// What it is. Refuses when the player has no such effect, or its time is over.
const _TABLE_EFFECTGOODS& runningEffect(Player& player, int32_t serial);
} // namespace server
