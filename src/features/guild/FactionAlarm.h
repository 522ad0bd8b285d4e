#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The war of the factions, beside the small map.
class FactionAlarm : public Component
{
public:
    int32_t nPlayTime = 0, nEndPlayTime = 0; // of the day, as hhmmss
    static Ref<FactionAlarm> Get() { UNBUILT(); }
    /// Until it begins, or else until it ends.
    int32_t totalSeconds() const { UNBUILT(); }
    void GameResultNotice(int32_t result) { UNBUILT(); }
    /// For tests, all as hhmmss.
    void ChangeDevelopeTime(int32_t open, int32_t end, int32_t play, int32_t endPlay, int32_t waitOpen) { UNBUILT(); }
};
