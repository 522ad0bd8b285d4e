#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>

/// The reason why a member prevents the party from entering a dungeon, as in the web API.
struct PartyHindrance
{
    /// Level: the member's level is unsuitable. Order: the member has to finish another dungeon first, or the dungeon is closed
    /// today. UsedUp: the member has no entries left. Fights: the member is in a running dungeon. Result: the member still
    /// views the result of a dungeon.
    enum Why { Level, Order, UsedUp, Fights, Result };

    UserText nickname;
    int32_t why = Level;
    int32_t zoneid = 0; // zone that the member cannot enter, or has not left yet

    FIELDS(nickname, why, zoneid)
};
