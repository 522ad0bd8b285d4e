#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

#include <string>

/// Trigger box that starts a cut-scene when the player's character enters. Waits while the player is busy, and starts the
/// cut-scene at most once each time the zone is loaded.
class CompTriggerCamTween : public Component
{
protected:
    void triggerEntered(const Ref<Collider>& other) override;

private:
    /// Returns the cut-scene of the trigger box that contains `position`; empty if there is none. `offset`: enlarges the boxes.
    static std::string GetCameraTweenName(const Vec3& position, float offset);
    Task ProcCamTween(std::string tweenName);

    float tolerance = 0.3f; // metres
    bool isTrgEntered = false;
};
