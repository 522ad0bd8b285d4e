#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The player's state.
class InterMainStatus : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
    void UpdateAttackMode() { UNBUILT(); }
    static void UpdateExpAcquire(int64_t newExp) { UNBUILT(); }
};
