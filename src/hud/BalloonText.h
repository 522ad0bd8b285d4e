#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

class Entity;

/// What an NPC says when the player comes near.
class BalloonText : public Component
{
public:
    /// From time to time; `dis`: square metres between them.
    void BalloonTextCtrl(const Ref<Entity>& en, float dis) { UNBUILT(); }
};
