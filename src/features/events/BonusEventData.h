#pragma once

#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Slots.h"

#include <string>
#include <vector>

/// Bonus event: more experience, gold or drops for characters within a range of levels.
class BonusEventData
{
public:
    int32_t startdate = 0, starttime = 0, enddate = 0, endtime = 0; // yyyymmdd and hhmmss
    int32_t exp = 0, gold = 0, drop = 0;                            // bonus in percent; 0: none
    int32_t minlevel = 0, maxlevel = 0;

    /// Requests the bonus events. `ret` receives the first one that applies to the player now, or null. `ret` does not run if
    /// the request fails.
    static void ReqeustBonusEvent(Callback<void(const Held<BonusEventData>&)> ret);

    static DateTime GetDateTime(int32_t date, int32_t time);
    bool IsInEventPeriod() const;
    bool IsInLevelScope() const;
    /// Returns the lines of a description to show to the player: levels, period and bonuses.
    std::vector<std::string> GetStrings() const;

    FIELDS(startdate, starttime, enddate, endtime, exp, gold, drop, minlevel, maxlevel)
};
