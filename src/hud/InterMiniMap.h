#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

class BossAlarm;

/// The map in the corner.
class InterMiniMap : public NGUIBehaviour
{
public:
    Ref<BossAlarm> bossAlarm;
    void UpdateChannelLabel() { UNBUILT(); }
    /// To see how a battle goes; 0: none, 1: of the factions, 2: of guilds.
    void SetStatusButton(int32_t kind) { UNBUILT(); }
    void RequestButcherList() { UNBUILT(); }
    /// The picture of a zone.
    void LoadMapTexture(int32_t map) { UNBUILT(); }
    void AppearButcher(int32_t type, int32_t alarmtype, int32_t playerid, int32_t point) { UNBUILT(); }
};
