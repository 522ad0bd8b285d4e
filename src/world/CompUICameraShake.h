#pragma once

#include "engine/Component.h"

class Camera;

/// Shakes the camera on its object, or below it, up and down. Whoever moves that camera meanwhile moves it as always.
class CompUICameraShake : public Component
{
public:
    /// By so many metres at first. `speed` is in radians a second; after each second the swing is `pow` times as large. A
    /// shake that runs already goes on as it is.
    void Shake(float duration, float amount, float speed, float pow);
    /// As strong as clips and sequences ask for it: 1 to 6, or 100 for what developers try out on the field's camera.
    void ShakeLevel(int32_t intensity);
    bool isShaking() const { return Duration > 0; }

protected:
    struct Level
    {
        float duration, amount, speed, pow;
    };
    Level strongest{1, 0.5f, 30, 0.1f}; // 6

    void updated() override;
    void disabled() override;

private:
    void Show(float height) const;

    float Duration = 0, Amount = 0, Speed = 0, Pow = 0;
    float time_ = 0; // since it began
};
