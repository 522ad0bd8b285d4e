#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/Math.h"

class EntityPlayer;
class NavAgent;
struct WalkPath;

/// Walks a player, or what he rides, to places in the zone.
class NavMove : public Component
{
public:
    Ref<EntityPlayer> _player;
    Callback<void(const Vec3&)> _moveException; // there is no way to this place

    /// To the ground there, as soon as the agent is switched on. The listener gets the way, also when it has to be found
    /// anew.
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
