#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"

#include <vector>

/// Lets a light jump over the places of a board.
class RouletteRotation2 : public Component
{
public:
    bool rotating = false;
    float intervalTime = 0.05f;                          // seconds without the light
    std::vector<Vec2> animationCurve{{0, 0.5f}, {1, 1}}; // seconds with it, in the course of the jumps

    /// So many jumps to any places of the list, and the last one to `select`. `retSelect` hears of each place, and of -1
    /// when the light goes out. All ends when it is switched off.
    void StartRotation(int32_t depth, int32_t select, const std::vector<int32_t>& list,
                       Callback<void(int32_t)> retSelect, Action retFinish);

    LAYOUT_FIELDS(intervalTime, animationCurve)

protected:
    void disabled() override { rotating = false; }

private:
    Task Jump(int32_t depth, int32_t select, std::vector<int32_t> list, Callback<void(int32_t)> retSelect,
              Action retFinish);
};
