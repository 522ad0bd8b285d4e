#pragma once

#include "engine/DateTime.h"
#include "tables/rows/GuildRows.h"

/// When the keepers of all manors change next: once a week, by the row of the one who asks for quests.
inline DateTime nextKeeperChange(const _TABLE_AGIT_ADMIN& questKeeper, DateTime now)
{
    const DateTime today = now.date() + TimeSpan::hours(questKeeper.dwTime);
    const int days = (questKeeper.dwDay + 7 - now.dayOfWeek()) % 7;
    return today + TimeSpan::days(days == 0 && now >= today ? 7 : days);
}
