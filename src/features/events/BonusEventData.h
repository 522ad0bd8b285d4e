#pragma once

#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Slots.h"

#include <string>
#include <vector>

/// A time in which everybody of some levels gains more, as the game server tells of it.
class BonusEventData
{
public:
    int32_t startdate = 0, starttime = 0, enddate = 0, endtime = 0; // yyyymmdd and hhmmss
    int32_t exp = 0, gold = 0, drop = 0;                            // percent; 0: no more than usual
    int32_t minlevel = 0, maxlevel = 0;

    /// The callback gets the one that holds for the player now, or none. It hears nothing when that cannot be told.
    static void ReqeustBonusEvent(Callback<void(const Held<BonusEventData>&)> ret);

    static DateTime GetDateTime(int32_t date, int32_t time);
    bool IsInEventPeriod() const;
    bool IsInLevelScope() const;
    /// What the player reads of it.
    std::vector<std::string> GetStrings() const;

    FIELDS(startdate, starttime, enddate, endtime, exp, gold, drop, minlevel, maxlevel)
};
