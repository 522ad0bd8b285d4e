#pragma once

#include "engine/Callback.h"
#include "engine/Layout.h"

#include <vector>

/// Moves a highlight randomly over the fields of a board.
class RouletteRotation2 : public Component
{
public:
    bool rotating = false;
    float intervalTime = 0.05f;                          // seconds between two highlights
    std::vector<Vec2> animationCurve{{0, 0.5f}, {1, 1}}; // seconds of each highlight, from the first to the last

    /// Highlights `depth` fields one after the other: random ones of `list`, and finally `select`. `retSelect` receives each
    /// highlighted field, or -1 between two fields. `retFinish` runs at the end, but not if the object is deactivated before.
    void StartRotation(int32_t depth, int32_t select, const std::vector<int32_t>& list,
                       Callback<void(int32_t)> retSelect, Action retFinish);

    LAYOUT_FIELDS(intervalTime, animationCurve)

protected:
    void disabled() override { rotating = false; }

private:
    Task Jump(int32_t depth, int32_t select, std::vector<int32_t> list, Callback<void(int32_t)> retSelect,
              Action retFinish);
};
