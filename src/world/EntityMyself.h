#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "world/EntityPlayer.h"

/// The player's own character.
class EntityMyself : public EntityPlayer
{
public:
    enum class Behaviour { Normal };

    void ChangeZone(int32_t zoneID, Action actionComplete) { UNBUILT(actionComplete); }
    void ChangeZone2(int32_t zoneID, Action actionComplete) { UNBUILT(actionComplete); }
    /// Stands where the record says, in a zone that has just been loaded.
    void JoinZone(const Held<_CREATURE_PC>& data) { UNBUILT(); }
    void JoinZoneComplete() { UNBUILT(); }
    /// Waits high above everything while there is no ground.
    void WarpZeroPoint() { UNBUILT(); }
    void DungeonReadyCheck() { UNBUILT(); }
    void ExitDungeon(Action actionDone) { UNBUILT(actionDone); }
    void SetCurrentBehaviour(Behaviour behaviour) { UNBUILT(); }
};
