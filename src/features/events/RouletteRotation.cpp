/*
 * Turns a wheel step by step through its states: ROTATE spins until StopRotation sets a target,
 * ROTATE_1 keeps full speed up to that angle, and DECELERATE eases out before STOP.
 */
#include "features/events/RouletteRotation.h"

#include "engine/GameObject.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"

#include <cmath>

namespace
{
COMPONENT(RouletteRotation)

constexpr float fullTurn = 360, beyond = 10; // aims beyond the segment, because lerp never reaches its target
} // namespace

void RouletteRotation::Turn(float angle)
{
    cur = angle;
    object()->setRotation(Quat::euler({0, 0, angle}));
}

void RouletteRotation::StartRotation(Action ret)
{
    this->ret = std::move(ret);
    state = STATE::ROTATE;
}

void RouletteRotation::StopRotation(int32_t dest, bool immediately)
{
    const auto angleOf = [this](int32_t place) { return static_cast<float>(360 / size * place); };
    if (immediately) {
        state = STATE::STOP;
        return Turn(angleOf(this->dest));
    }
    this->dest = dest;
    cur = std::fmod(cur, fullTurn);
    to = angleOf(dest);
    // Keeps the wheel from turning back: from 200 to a segment at 120, the target becomes 480.
    if (to < cur) to += fullTurn;
    state = STATE::ROTATE_1;
}

void RouletteRotation::updated()
{
    if (state == STATE::STOP) return;
    const float part = std::min(Time::step() * speed, 1.0f);
    if (state != STATE::DECELERATE) {
        Turn(cur + static_cast<float>(degress) * part);
        if (state == STATE::ROTATE_1 && cur >= to) {
            state = STATE::DECELERATE;
            // Adds a stretch of `degress`, which must be a multiple of 360 to end on the segment.
            // With 360, a target of 480 becomes 850 and the wheel rests at 840, which is 120
            // again.
            to += static_cast<float>(degress) + beyond;
        }
        return;
    }
    Turn(lerp(cur, to, part));
    if (cur < to - beyond) return;
    Turn(to - beyond);
    state = STATE::STOP;
    // Emptied before the call, so that the callback can start a new rotation.
    if (const Action finished = std::exchange(ret, {})) finished();
}
