#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>

/// The reason why a member prevents the party from entering a dungeon, as in the web API.
struct PartyHindrance
{
    /// Level: the member's level is too low. Order: another dungeon comes first, or the dungeon is closed. UsedUp: the member
    /// has no entries left, or the dungeon's boss has already been defeated. Fights: the member is in a running dungeon or
    /// another special zone. Result: the member is still in a finished dungeon.
    enum Why { Level, Order, UsedUp, Fights, Result };

    UserText nickname;
    int32_t why = Level;
    int32_t zoneid = 0; // zone that the member cannot enter, or has not left yet

    FIELDS(nickname, why, zoneid)
};
