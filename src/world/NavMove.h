#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/Math.h"

class EntityPlayer;
class NavAgent;
struct WalkPath;

/// Moves a player or a mount through the zone, by pathfinding.
class NavMove : public Component
{
public:
    Ref<EntityPlayer> _player;
    Callback<void(const Vec3&)> _moveException; // called if no path leads to a place

    /// Moves to the ground at `pos`, as soon as the agent is active. `listener` gets the path, and may get a new one later.
    void Move(const Vec3& pos, Callback<void(const WalkPath&)> listener = {});
    void Stop();
    void Warp(const Vec3& pos);
    void SetSpeed(float speed);
    void SetNavEnable(bool enable);

protected:
    void created() override;

private:
    Task Walk(Vec3 pos, Callback<void(const WalkPath&)> listener);

    Ref<NavAgent> agent;
    TaskHandle walking_;
};
