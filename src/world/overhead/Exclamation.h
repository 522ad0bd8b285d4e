#pragma once

#include "engine/GameObject.h"

/// Mark above the head of the NPC with which the main quest begins or ends.
class Exclamation : public Component
{
public:
    void Show() { object()->setActive(true); }
    void Hide() { object()->setActive(false); }
};
