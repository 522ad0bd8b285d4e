#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// The result of the team arena.
class InterArenaTeamResult : public NGUIBehaviour
{
public:
    void SetResult(const std::array<_ARENA_DATA, 6>& arenaData) { UNBUILT(); }
};
