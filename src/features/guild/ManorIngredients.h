#pragma once

#include "net/protocol/records/User.h"
#include "player/UserItems.h"

/// Returns the serial of a stack of the ingredient, if possible one with enough units. 0: none.
inline int32_t IngredientSerial(const _USER_DATA& user, int32_t item, int32_t needed)
{
    auto stack = FindUsable(user, item, needed);
    if (!stack) stack = FindUsable(user, item, 1);
    return stack ? stack->nSerial : 0;
}
