/*
 * Runs the highlight as a coroutine that reports each field through retSelect and waits between
 * the reports.
 */
#include "features/events/RouletteRotation2.h"

#include "engine/Curve.h"
#include "engine/LayoutBuilder.h"
#include "engine/Random.h"

namespace
{
COMPONENT(RouletteRotation2)
}

void RouletteRotation2::StartRotation(int32_t depth, int32_t select, const std::vector<int32_t>& list,
                                      Callback<void(int32_t)> retSelect, Action retFinish)
{
    rotating = true;
    startTask(Jump(depth, select, list, std::move(retSelect), std::move(retFinish)));
}

// Takes the list by value, because the coroutine outlives the call that started it.
Task RouletteRotation2::Jump(int32_t depth, int32_t select, std::vector<int32_t> list,
                             Callback<void(int32_t)> retSelect, Action retFinish)
{
    for (int32_t jump = 1; jump <= depth; ++jump) {
        co_await Seconds(intervalTime);
        const int32_t any = list.empty() ? select : list[static_cast<size_t>(Random::range(0, std::ssize(list)))];
        retSelect(jump < depth ? any : select);
        // With depth 10 the curve is read at 0.1 for the first field and at 1 for the last, which
        // is 1 second by default.
        co_await Seconds(onCurve(animationCurve, static_cast<float>(jump) / static_cast<float>(depth)));
        // The last field stays highlighted.
        if (jump < depth) retSelect(-1);
    }
    rotating = false;
    retFinish();
}
