/*
 * Swings a bell and the log that strikes it, and turns the main camera to them. `Toll` sets the
 * time of each stroke and pushes the bell when it comes; `updated` works out both angles from
 * these times and the bell's speed in each frame. Both must use the same clock, `Time::game()`.
 */
#include "world/TowerBell.h"

#include "assets/AudioManager.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "player/GameData.h"
#include "world/CameraManager.h"
#include "world/CameraMoves.h"
#include "world/GameMain.h"

#include <numbers>

namespace
{
COMPONENT(TowerBell)

constexpr float keeperFalls = 1, isShown = 3.4f; // seconds

void lookAt(const GameObject& bell)
{
    const auto field = GameData::Inst()->gamemain;
    const auto camera = Camera::main();
    if (!field || !field->cameramanager || !camera) return;
    const auto& pivot = field->cameramanager->object();
    pivot->setPosition(bell.worldPosition() - Vec3(0, 1.4f, 0));
    pivot->setRotation(Quat::euler({-3, 0, 0}));
    camera->object()->setPosition({0, 0, -10});
    moveTo(camera->object(), {0, 0, -8.5f}, isShown, Tweener::Easing::EaseOut);
}
} // namespace

float TowerBell::RingForKeeper()
{
    startTask(Toll());
    // That is 4.4 seconds. The strokes come after about 1.6, 4.3 and 7 seconds, the last one when
    // the camera is already free.
    return keeperFalls + isShown;
}

Task TowerBell::Toll()
{
    co_await Seconds(keeperFalls);
    lookAt(*object());
    for (const float wait : {0.6f, 2.7f, 2.7f}) {
        nextStroke_ = Time::game() + wait;
        co_await Seconds(wait);
        lastStroke_ = nextStroke_;
        perSecond_ += 30;
        AudioManager::instance()->Play("Sounds/Effects/tower_bell.wav");
    }
}

void TowerBell::updated()
{
    if (nextStroke_ < 0) return; // has never rung
    constexpr float pull = 6.5f, brake = 0.35f;
    // A long frame counts as 0.05 seconds, since a large step would make the swing overshoot.
    const float step = std::min(Time::step(), 0.05f);
    perSecond_ -= (angle_ * pull + perSecond_ * brake) * step;
    angle_ += perSecond_ * step;
    if (const auto body = object()->find("Body")) body->setRotation(Quat::euler({0, 0, -angle_}));

    // The log is drawn back and hits the bell within a second, then swings out.
    constexpr float drawn = 16, touches = -7;
    const auto before = static_cast<float>(nextStroke_ - Time::game()),
               after = static_cast<float>(Time::game() - lastStroke_);
    float log = touches * std::exp(-2 * after) * std::cos(2.6f * after);
    // Half a second before the first stroke, the log is at 16 - 7 * 0.25 = 14.25 degrees. At the
    // stroke it reaches -7, where the swing outwards starts, so it does not jump.
    if (before > 0 && before < 1)
        log += drawn * std::sin(before * std::numbers::pi_v<float>) + touches * (1 - before) * (1 - before);
    if (const auto striker = object()->find("Striker")) striker->setRotation(Quat::euler({0, 0, log}));
}
