#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Counts down to a match of the team arena.
class InterArenaEnterMessage : public NGUIBehaviour
{
public:
    static void Open() { UNBUILT(); }
    static void Set(int32_t count) { UNBUILT(); }
    static void Close() { UNBUILT(); }
};
