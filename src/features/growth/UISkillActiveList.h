#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The skills that the player can use.
class UISkillActiveList : public Component
{
public:
    void UpdateCoolTimeData() { UNBUILT(); }
};
