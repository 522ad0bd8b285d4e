#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

class Entity;

/// Over the own character, near an NPC who has something for the player. Who touches it goes there.
class BalloonMySelf : public Component
{
public:
    /// From time to time, for each NPC; `dis`: square metres between them.
    void BalloonMySelfCtrl(const Ref<Entity>& en, float dis) { UNBUILT(); }
    /// The own character has come to this one: does what he is there for.
    void ArriveEntity(const Ref<Entity>& en) { UNBUILT(); }
    void Hide() { UNBUILT(); }
    /// Nobody is near any more.
    void InitNearNPC() { UNBUILT(); }
};
