#pragma once

#include "world/EntityPlayer.h"

/// A fighter of the single arena, whom the client itself lets fight.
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
};
