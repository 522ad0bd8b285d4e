#pragma once

#include "engine/GameObject.h"

/// Mark above the head of an NPC with a quest for the player.
class Exclamation : public Component
{
public:
    void Show() { object()->setActive(true); }
    void Hide() { object()->setActive(false); }
};
