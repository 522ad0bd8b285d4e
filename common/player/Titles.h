#pragma once

#include "net/protocol/records/User.h"
#include "tables/rows/AbilityInfo.h"

#include <span>

/// The titles that there are for the player, whether he has earned them or not.
std::span<const _TITLE_DATA> TitlesOf(const _USER_DATA& user);
inline bool HoldsTitle(const _TITLE_DATA& title) { return title.eTitleState >= eTITLE_STATE::eTITLE_STATE_ACTIVE; }
/// Of all that he holds, worn or not.
_ABILITY_INFO AbilitiesOfTitles(const _USER_DATA& user);
