#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"

/// The skills of the own character.
class SkillManager : public MonoSingleton<SkillManager>
{
public:
    void Init() { UNBUILT(); }
};
