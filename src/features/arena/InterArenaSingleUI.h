#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

/// The match of the single arena.
class InterArenaSingleUI : public NGUIBehaviour
{
public:
    void EnterArena(const _ARENA_DATA& arenadata) { UNBUILT(); }
};
