#pragma once

#include "engine/DateTime.h"
#include "engine/Slots.h"
#include "net/protocol/records/User.h"

struct _TABLE_PET_ADVENTURE;

/// State of a pet adventure to one area.
struct ExploreDada
{
    const _TABLE_PET_ADVENTURE* tbl = nullptr;
    Held<_PET_ADVENTURE_DATA> adventureData; // player's record; null if the server has sent none for this area
    float rate = 0;                          // remaining part of the duration, 0 to 1
    TimeSpan remainTime;

    void UpdateAdventureData();
    /// Updates the remaining time. When it is over, the pets count as returned, even before the server's notification.
    void UpdateTime();

    bool IsAnybodyThere() const;
    bool AreBack() const; // with or without success
};
