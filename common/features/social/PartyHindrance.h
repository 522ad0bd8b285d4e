#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>

/// The reason why a member prevents the party from entering a dungeon, as in the web API.
struct PartyHindrance
{
    /// Order: another dungeon comes first, or the dungeon is closed today. Result: the member still views a dungeon's result.
    enum Why { Level, Order, UsedUp, Fights, Result };

    UserText nickname;
    int32_t why = Level;
    int32_t zoneid = 0; // zone that the member cannot enter, or has not left yet

    FIELDS(nickname, why, zoneid)
};
