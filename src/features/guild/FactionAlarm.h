#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The war of the factions, beside the small map.
class FactionAlarm : public Component
{
public:
    static Ref<FactionAlarm> Get() { UNBUILT(); }
    void GameResultNotice(int32_t result) { UNBUILT(); }
};
