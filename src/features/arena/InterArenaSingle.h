#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The single arena.
class InterArenaSingle : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
};
