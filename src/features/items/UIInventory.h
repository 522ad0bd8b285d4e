#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The bag.
class UIInventory : public Component
{
public:
    void UpdateData() { UNBUILT(); }
    /// Has the server sort the bag, unless it did so within the last seconds.
    static void Send_ReqInventorySort(int32_t time, Action actionResponse = {}) { UNBUILT(actionResponse); }
};
