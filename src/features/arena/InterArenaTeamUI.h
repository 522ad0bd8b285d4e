#pragma once

#include "features/arena/UIArenaStatusTeam.h"
#include "ui/NGUIBehaviour.h"

/// The match of the team arena.
class InterArenaTeamUI : public NGUIBehaviour
{
public:
    Ref<UIArenaStatusTeam> uiArenaStatusTeam;
};
