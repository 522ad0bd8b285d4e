#pragma once

#include "engine/Unbuilt.h"
#include "world/Entity.h"

class PlayerBuildChar;

/// A character of a player.
class EntityPlayer : public Entity
{
public:
    Held<PlayerBuildChar> _PBC; // its figure

    EntityPlayer();
    void UpdateAbility(const std::array<float, 110>& fAbility) { UNBUILT(); }
    void LevelUp() { UNBUILT(); }
    void UpdateEffectData(const std::array<_EFFECT_DATA, 4>& newEffectData, bool bUI) { UNBUILT(); }
};
