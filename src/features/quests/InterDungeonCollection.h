#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The dungeons to gather in.
class InterDungeonCollection : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
};
