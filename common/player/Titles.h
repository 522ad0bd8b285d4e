#pragma once

#include "net/protocol/records/User.h"
#include "tables/rows/AbilityInfo.h"

#include <span>

/// Returns all titles in the player's record, including titles that are not earned.
std::span<const _TITLE_DATA> TitlesOf(const _USER_DATA& user);
inline bool HoldsTitle(const _TITLE_DATA& title) { return title.eTitleState >= eTITLE_STATE::eTITLE_STATE_ACTIVE; }
/// Returns the sum of the abilities of all activated titles, worn or not. Earned titles that are not activated yet do not
/// count.
_ABILITY_INFO AbilitiesOfTitles(const _USER_DATA& user);
