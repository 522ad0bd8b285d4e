#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"

/// Rotates a wheel, and stops it with a given segment at the top.
class RouletteRotation : public Component
{
public:
    enum class STATE { STOP, ROTATE, ROTATE_1, DECELERATE };
    STATE state = STATE::STOP;
    int32_t size = 6;      // number of segments, clockwise
    int32_t degress = 360; // initial speed in degrees per second
    float speed = 1;

    void StartRotation(Action ret);
    /// Slows the wheel down until it stops with segment `dest` at the top. `immediately`: ignores `dest`, and jumps to the
    /// segment of the previous call.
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
