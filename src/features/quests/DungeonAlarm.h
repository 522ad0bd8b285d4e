#pragma once

#include "engine/Component.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/Enums.h"

struct _PACKET_BROADCAST_DUNGEON_PLAY;
struct _PACKET_BROADCAST_DUNGEON_TIMEOUT;

/// Time, waves and marks of the dungeon that the player is in, beside the small map.
class DungeonAlarm : public Component
{
public:
    static Ref<DungeonAlarm> Get() { UNBUILT(); }
    void SetDungeonInfo() { UNBUILT(); }
    void HideTimes() { UNBUILT(); }
    void UpdateDungeonPlay(const Held<_PACKET_BROADCAST_DUNGEON_PLAY>& packet) { UNBUILT(); }
    void UpdateDungeonPlay(int32_t seconds) { UNBUILT(); }
    void TimeOut(const Held<_PACKET_BROADCAST_DUNGEON_TIMEOUT>& packet) { UNBUILT(); }
    void DungeonClear(int32_t zoneID) { UNBUILT(); }
    void SetGrade(int32_t grade) { UNBUILT(); }
    void SetWaveTime(eDUNGEON_TIME kind, int32_t seconds) { UNBUILT(); }
    void SetCurrentWave(int32_t wave, int32_t maximum) { UNBUILT(); }
    void SetWaveMonster(int32_t count) { UNBUILT(); }
};
