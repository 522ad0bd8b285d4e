#pragma once

#include "net/protocol/records/User.h"
#include "player/UserItems.h"

/// The stack in the bag that the manor's people take an ingredient from: the first with enough. Where none has, they take
/// the rest from the others. 0: there is nothing of it.
inline int32_t IngredientSerial(const _USER_DATA& user, int32_t item, int32_t needed)
{
    auto stack = FindUsable(user, item, needed);
    if (!stack) stack = FindUsable(user, item, 1);
    return stack ? stack->nSerial : 0;
}
