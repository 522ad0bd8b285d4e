#pragma once

#include "engine/Callback.h"

#include <cstdint>

/// Places in the bag and the storage that the player can buy, a few at a time. Each further step has its own price.
struct SlotPurchase
{
    static constexpr int32_t most = 250; // that there can be

    int32_t firstShopID, lastShopID;
    int32_t free; // places that nobody has to buy

    /// Asks how many he wants. The action runs when he has bought some.
    void Ask(int32_t present, Action actionDone) const;
};
