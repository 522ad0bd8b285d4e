#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// Tells at the small map how long the guild's dungeon stays open.
class BossAlarm : public Component
{
public:
    static Ref<BossAlarm> Get() { UNBUILT(); }
    void CloseAlarm() { UNBUILT(); }
};
