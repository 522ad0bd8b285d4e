#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"

/// Turns a wheel. It comes to rest with one of its places on top.
class RouletteRotation : public Component
{
public:
    enum class STATE { STOP, ROTATE, ROTATE_1, DECELERATE };
    STATE state = STATE::STOP;
    int32_t size = 6;      // places, in the direction of the clock
    int32_t degress = 360; // in a second, at first
    float speed = 1;

    void StartRotation(Action ret);
    /// Once the place has passed the top, the wheel slows down for one more turn, and then `ret` runs. Immediately: it
    /// stands at the last one, and nobody hears of it.
    void StopRotation(int32_t dest, bool immediately);

    LAYOUT_FIELDS(size, degress, speed)

protected:
    void updated() override;

private:
    void Turn(float angle);

    float to = 0, cur = 0; // degrees
    int32_t dest = 0;
    Action ret;
};
