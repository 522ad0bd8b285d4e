#pragma once

#include "core/MonoSingleton.h"
#include "engine/Unbuilt.h"

/// The season pass.
class SeasonpassMng : public MonoSingleton<SeasonpassMng>
{
public:
    void UpdatePoint(int32_t point) { UNBUILT(); }
    void AddPoint(int32_t point) { UNBUILT(); }
    void RefreshQuest() { UNBUILT(); }
    /// Whether there is one at present.
    bool btnActive() { return false; }
};
