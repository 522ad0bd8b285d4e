#pragma once

#include "core/SingletonBase.h"
#include "engine/DateTime.h"
#include "engine/Unbuilt.h"

/// What is special about the zone.
class ZoneManager : public SingletonBase<ZoneManager>
{
public:
    DateTime factionPlayStartTime;
    /// A new player enters the first zone.
    void Reset() { UNBUILT(); }
    void ZoneEnter() { UNBUILT(); }
    void ZoneExit() { UNBUILT(); }

    void AgitKickOut() { UNBUILT(); }
    void SetAgitFire(bool on) { UNBUILT(); }
    void SetAgitSymbol(int32_t level) { UNBUILT(); }
    void HideCollider() { UNBUILT(); }
};
