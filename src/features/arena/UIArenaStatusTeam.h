#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"
#include "features/arena/ArenaManager.h"

/// The state of both teams during the match: first the blue one, then the red one.
class UIArenaStatusTeam : public Component
{
public:
    using TeamColor = ArenaManager::TeamColor;

    void SetData() { UNBUILT(); }
    void SetLapsedTime(float time) { UNBUILT(); }
    void SetPoint(int32_t index, int32_t point, bool tween) { UNBUILT(); }
    void ReceiveKillInfo(const std::string& attacker, const std::string& dead, int32_t blue, int32_t red,
                         TeamColor color)
    {
        UNBUILT();
    }
    void SetPlayerLeave(const std::array<uint32_t, 6>& playerid) { UNBUILT(); }
    void UpdatePlayerHP(uint32_t playerID, int32_t hp) { UNBUILT(); }
    void CreateBuff() { UNBUILT(); }
    void GetBuff(int32_t id, TeamColor teamColor, int32_t time) { UNBUILT(); }
    void StartCountToRevive() { UNBUILT(); }
};
