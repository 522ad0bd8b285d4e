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

    /// Waits until the agent is enabled, then moves to the ground at `pos`. `listener` gets the path, also if it is computed
    /// again.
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
