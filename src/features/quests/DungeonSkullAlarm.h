#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The skull dungeon that is open for the player.
class DungeonSkullAlarm : public Component
{
public:
    static Ref<DungeonSkullAlarm> Get() { UNBUILT(); }
    void CheckDungeonEnable() { UNBUILT(); }
};
