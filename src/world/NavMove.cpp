/*
 * Lets a NavAgent walk to a place, with one Walk() task at a time. The task sets the destination,
 * reports the path to the listener, and then watches the agent each frame until it has no path
 * left or needs a new one.
 */
#include "world/NavMove.h"

#include "core/LayerManager.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"

void NavMove::created()
{
    agent = object()->getOrAdd<NavAgent>();
    agent->setEnabled(false); // until its owner stands in the zone
}

void NavMove::Move(const Vec3& pos, Callback<void(const WalkPath&)> listener)
{
    // The ray starts 300 above `pos` and ends 700 below it. Without a hit, `pos` itself is used.
    const auto ground = Physics::ray({pos + Vec3(0, 300, 0), {0, -1, 0}}, 1000, LayerManager::DefaultMask);
    walking_.stop();
    walking_ = startTask(Walk(ground ? ground->point : pos, std::move(listener)));
}

Task NavMove::Walk(Vec3 pos, Callback<void(const WalkPath&)> listener)
{
    co_await Until([this] { return agent->isActive(); });
    while (agent->setDestination(pos)) {
        const Vec3 end = agent->destination();
        listener(agent->path());
        // The agent may go around obstacles, and may lose its path. Then the path is computed again.
        float left = agent->remainingDistance();
        size_t corners = agent->path().corners.size();
        bool isLonger = false;
        while (!isLonger) {
            co_await NextFrame();
            if (!agent->isActive() || !agent->hasPath()) co_return;
            const float now = agent->remainingDistance();
            const size_t cornersNow = agent->path().corners.size();
            // Distance and corners must both grow before the path counts as a detour. A changed
            // destination also leads to a new request.
            isLonger = (now > left && cornersNow > corners) || agent->destination() != end;
            left = now;
            corners = cornersNow;
        }
    }
    // Reached only if setDestination() fails; a walk that ends normally leaves through
    // `co_return`.
    _moveException(pos);
}

void NavMove::Stop()
{
    walking_.stop();
    agent->resetPath();
}

void NavMove::Warp(const Vec3& pos) { agent->warp(pos); }
void NavMove::SetSpeed(float speed) { agent->speed = speed; }
void NavMove::SetNavEnable(bool enable) { agent->setEnabled(enable); }
