#pragma once

#include "engine/Component.h"

class Camera;

/// Camera shake effect. Moves the camera on this object, or on a descendant, up and down.
class CompUICameraShake : public Component
{
public:
    /// Starts a shake, unless one is running. `duration`: seconds; `amount`: initial amplitude in metres; `speed`: angular
    /// frequency in radians per second; `pow`: factor by which the amplitude changes each second.
    void Shake(float duration, float amount, float speed, float pow);
    /// Starts a predefined shake. `intensity`: number of the shake, 1 to 6; 100 shakes the field camera with the developer
    /// settings.
    void ShakeLevel(int32_t intensity);
    bool isShaking() const { return Duration > 0; }

protected:
    struct Level
    {
        float duration, amount, speed, pow;
    };
    Level strongest{1, 0.5f, 30, 0.1f}; // level 6

    void updated() override;
    void disabled() override;

private:
    void Show(float height) const;

    float Duration = 0, Amount = 0, Speed = 0, Pow = 0;
    float time_ = 0; // seconds since the start
};
