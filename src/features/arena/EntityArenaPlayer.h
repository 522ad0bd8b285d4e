#pragma once

#include "engine/Unbuilt.h"
#include "world/EntityPlayer.h"

/// A fighter of the single arena, where both sides are played on this device.
class EntityArenaPlayer : public EntityPlayer
{
public:
    using EntityPlayer::EntityPlayer;

    // ---- The player moves his own one
    void JoystickMove(const Vec2& value) { UNBUILT(); }
    void JoystickStop() { UNBUILT(); }
    using EntityPlayer::MoveToPos;
    /// False when it cannot, or is there. `pick`: marks the place.
    bool MoveToPos(const Vec3& position, bool pick) { UNBUILT(); }

    /// His blow lands, or that of his pet (type 1).
    void Send_ReqPlayerHit(int32_t attackKey, int32_t type) { UNBUILT(); }
};
