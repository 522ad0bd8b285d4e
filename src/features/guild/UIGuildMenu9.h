#pragma once

#include "features/guild/NotThereYet.h"
#include "ui/UIInternalBase.h"

/// Asks before a manor is built, or something else is paid for.
class UIGuildMenu9 : public UIInternalBase
{
public:
    /// The type is 0 for a manor, 1 for a price in the player's guild gold, and 2 for one in rubies.
    void OnOpen(Action update, int32_t nType, int32_t nPrice) { SayNotThereYet(); }
};
