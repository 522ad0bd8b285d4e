/*
 * Moves the camera up and down in a fading sine wave. Shake() stores the parameters and updated()
 * computes the height each frame; a positive Duration is the only sign that a shake is running.
 */
#include "world/CompUICameraShake.h"

#include "developers/DevelopManager.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "world/CompCameraShake.h"

namespace
{
COMPONENT(CompUICameraShake)
COMPONENT(CompCameraShake)
} // namespace

void CompUICameraShake::ShakeLevel(int32_t intensity)
{
    constexpr Level levels[] = {
        {0.2f, 0.05f, 20, 0.2f}, {0.5f, 0.1f, 15, 0.2f},  {0.5f, 0.2f, 20, 0.2f},
        {0.2f, 0.5f, 20, 0.2f},  {0.2f, 0.05f, 50, 0.2f},
    };
    constexpr int32_t developers = 100;
    if (intensity == developers) {
        const auto develop = DevelopManager::Inst();
        return CompCameraShake::Shake(develop->Duration, develop->Amount, develop->Speed, develop->Pow);
    }
    if (intensity < 1 || intensity > 6) return;
    // Levels 1 to 5 are entries 0 to 4 of the table. Level 6 comes from a member, so that a
    // derived class can set its own.
    const Level& level = intensity == 6 ? strongest : levels[intensity - 1];
    Shake(level.duration, level.amount, level.speed, level.pow);
}

void CompUICameraShake::Shake(float duration, float amount, float speed, float pow)
{
    if (isShaking()) return;
    Duration = duration;
    Amount = amount;
    Speed = speed;
    Pow = pow;
    time_ = 0;
}

void CompUICameraShake::updated()
{
    if (!isShaking()) return;
    time_ += Time::step();
    if (time_ >= Duration) Duration = 0;
    // With level 4, after 0.1 s: 0.5 * sin(2) * 0.2^0.1 = 0.39. When the time is up, Duration is
    // already 0 here, so this last call puts the camera back to 0.
    Show(isShaking() ? Amount * std::sin(time_ * Speed) * std::pow(Pow, time_) : 0);
}

void CompUICameraShake::disabled()
{
    Duration = 0;
    Show(0);
}

void CompUICameraShake::Show(float height) const
{
    if (const auto camera = object()->getBelow<Camera>(true)) camera->offset.y = height;
}
