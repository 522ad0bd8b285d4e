#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The dungeon of the skulls.
class InterDungeonSkull : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
};
