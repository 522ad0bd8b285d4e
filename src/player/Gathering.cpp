/*
 * The aura raises the zone's own dwClearnumber: 10 with an aura value of 5 gives 15, and without
 * an aura it stays 10.
 */
#include "player/Gathering.h"

#include "player/Effects.h"
#include "tables/rows/ZoneRows.h"

int32_t MostGathered(_USER_DATA& user, const _TABLE_ZONE& zone)
{
    const _AURA_DATA* const aura = FindActiveAuraByType(user, eAURA_TYPE::eAURA_TYPE_MAX_OVER_COLLECT, true);
    return zone.dwClearnumber + (aura ? aura->nAuraValue : 0);
}
