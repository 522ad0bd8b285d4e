#pragma once

#include "engine/DateTime.h"
#include "engine/Slots.h"
#include "net/protocol/records/User.h"

struct _TABLE_PET_ADVENTURE;

/// An area where pets can look for things, and those who are there.
struct ExploreDada
{
    const _TABLE_PET_ADVENTURE* tbl = nullptr;
    Held<_PET_ADVENTURE_DATA> adventureData; // the player's own; none: the server has told nothing of this area
    float rate = 0;                          // of the time, what is left
    TimeSpan remainTime;

    void UpdateAdventureData();
    /// At their end they are back, whether or not the server has said so.
    void UpdateTime();

    bool IsAnybodyThere() const;
    bool AreBack() const; // with or without success
};
