#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The state of both teams during the match.
class UIArenaStatusTeam : public Component
{
public:
    void UpdatePlayerHP(uint32_t playerID, int32_t hp) { UNBUILT(); }
    void StartCountToRevive() { UNBUILT(); }
};
