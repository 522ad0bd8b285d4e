#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// What strengthens the player for a while.
class InterBuff : public NGUIBehaviour
{
public:
    void SetData() { UNBUILT(); }
};
