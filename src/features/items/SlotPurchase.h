#pragma once

#include "engine/Callback.h"

#include <cstdint>

/// Purchase of additional slots for the inventory or the storage, in steps with their own prices.
struct SlotPurchase
{
    static constexpr int32_t most = 250; // maximum number of slots

    int32_t firstShopID, lastShopID;
    int32_t free; // slots included without a purchase

    /// Asks the player how many slots to buy, then buys them. `present`: current number of slots. `actionDone` runs if any were
    /// bought.
    void Ask(int32_t present, Action actionDone) const;
};
