#pragma once

#include "engine/DateTime.h"
#include "tables/rows/GuildRows.h"

/// Returns the time of the next weekly change of a guild manor's keepers (NPCs). The day and hour in the row of the quest
/// keeper apply to all keepers.
inline DateTime nextKeeperChange(const _TABLE_AGIT_ADMIN& questKeeper, DateTime now)
{
    const DateTime today = now.date() + TimeSpan::hours(questKeeper.dwTime);
    const int days = (questKeeper.dwDay + 7 - now.dayOfWeek()) % 7;
    return today + TimeSpan::days(days == 0 && now >= today ? 7 : days);
}
