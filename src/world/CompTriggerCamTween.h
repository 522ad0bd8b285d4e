#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

#include <string>

/// A box that starts a cut-scene when the own character walks in, once.
class CompTriggerCamTween : public Component
{
protected:
    void triggerEntered(const Ref<Collider>& other) override;

private:
    /// Nothing where no box is.
    static std::string GetCameraTweenName(const Vec3& position, float offset);
    Task ProcCamTween(std::string tweenName);

    float tolerance = 0.3f; // metres
    bool isTrgEntered = false;
};
