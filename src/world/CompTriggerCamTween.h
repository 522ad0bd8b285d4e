#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

#include <string>

/// Trigger box for a cut-scene, which can start after the player's character has entered the box.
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
