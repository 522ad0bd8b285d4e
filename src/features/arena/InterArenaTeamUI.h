#pragma once

#include "features/arena/UIArenaStatusTeam.h"
#include "net/protocol/records/User.h"
#include "ui/NGUIBehaviour.h"

/// The match of the team arena.
class InterArenaTeamUI : public NGUIBehaviour
{
public:
    Ref<UIArenaStatusTeam> uiArenaStatusTeam;

    void EnterArena() { UNBUILT(); }
    void ArenaStart() { UNBUILT(); }
    /// The player comes back to a match that goes on.
    void BattleStart() { UNBUILT(); }
    void ArenaResult(eGAME_RESULT result, const _ARENA_DATA& oldData) { UNBUILT(); }
};
