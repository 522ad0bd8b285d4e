#pragma once

#include "engine/Component.h"

class Camera;

/// Shakes the camera on or below its object up and down.
class CompUICameraShake : public Component
{
public:
    /// Starts a shake. `amount`: first amplitude in metres; `speed`: radians per second; `pow`: factor for the amplitude each
    /// second. Ignored during another shake.
    void Shake(float duration, float amount, float speed, float pow);
    /// Starts a predefined shake, for animations and sequences: 1 to 6; 100: the developer settings, on the field camera.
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
