/*
 * Loads a ring in the colour of the fighter's team and keeps it as a child of this object until
 * the component is disabled.
 */
#include "world/ArenaIdentifyFX.h"

#include "assets/ResourceManager.h"
#include "engine/GameObject.h"
#include "engine/Layout.h"
#include "world/ArenaMatch.h"

void ArenaIdentifyFX::SetFX(uint32_t playerid)
{
    const bool isBlue = ArenaMatch::GetTeamColor(playerid) == ArenaMatch::TeamColor::Blue;
    const auto arrived = [this](const Held<ObjectTemplate>& ring) {
        // A second load may arrive when a ring already exists. The first ring then stays.
        if (!ring || fx) return;
        fx = ring->make(object());
        fx->setPosition({0, 0.1f, 0});
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(isBlue ? "fx/1_common/fx_Player_select03_blue.prefab"
                                                                  : "fx/1_common/fx_Player_select03_red.prefab",
                                                           {this, arrived});
}

void ArenaIdentifyFX::disabled()
{
    if (fx) fx->destroy();
    fx = nullptr;
}
