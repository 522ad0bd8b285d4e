#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Another player's character.
class InterCharacterInfoOther : public NGUIBehaviour
{
public:
    using NGUIBehaviour::OnOpen;
    void OnOpen(int32_t playerID) { UNBUILT(); }
};
