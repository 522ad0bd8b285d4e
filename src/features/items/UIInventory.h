#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The bag.
class UIInventory : public Component
{
public:
    void UpdateData() { UNBUILT(); }
};
