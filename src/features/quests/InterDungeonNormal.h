#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The dungeons of every day.
class InterDungeonNormal : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
};
