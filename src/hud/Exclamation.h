#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The mark over the head of an NPC who has a quest for the player.
class Exclamation : public Component
{
public:
    void Show() { UNBUILT(); }
    void Hide() { UNBUILT(); }
};
