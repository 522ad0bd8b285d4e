#pragma once

#include "engine/GameObject.h"

/// The mark over the head of an NPC who has a quest for the player.
class Exclamation : public Component
{
public:
    void Show() { object()->setActive(true); }
    void Hide() { object()->setActive(false); }
};
