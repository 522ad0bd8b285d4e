#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// A blessing in the team arena: who touches it has it. There is one at a time.
class ArenaBuffObj : public Component
{
public:
    static void CreateArenaBuffObj(int32_t buffid) { UNBUILT(); }
    static void DestroyArenaBuffObj() { UNBUILT(); }
};
