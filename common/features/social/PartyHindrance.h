#pragma once

#include "engine/Fields.h"
#include "engine/text/UserText.h"

#include <cstdint>

/// A member who keeps his party from setting out, as the web API tells of him.
struct PartyHindrance
{
    /// Order: another dungeon comes first, or it is not its day. Result: he looks at that of one that is over.
    enum Why { Level, Order, UsedUp, Fights, Result };

    UserText nickname;
    int32_t why = Level;
    int32_t zoneid = 0; // where he cannot go, or still is

    FIELDS(nickname, why, zoneid)
};
