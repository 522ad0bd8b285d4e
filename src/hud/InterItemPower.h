#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Shows how the battle power changes.
class InterItemPower : public NGUIBehaviour
{
public:
    void SetPower(int32_t newValue) { UNBUILT(); }
};
