#pragma once

#include "engine/Layout.h"

#include <map>

/// What is to happen at the numbered moments of an animation, each time once.
class EventInAnimation : public Component
{
public:
    void SetEvent(int32_t id, Action ret) { callback[id] = std::move(ret); }
    /// For the animation.
    void ExcuteEvent(int32_t id);

    LAYOUT_HANDLERS(ExcuteEvent)

private:
    std::map<int32_t, Action> callback;
};
