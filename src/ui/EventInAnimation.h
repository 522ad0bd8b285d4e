#pragma once

#include "engine/Layout.h"

#include <map>

/// Callbacks for the numbered events of an animation. Each runs once.
class EventInAnimation : public Component
{
public:
    void SetEvent(int32_t id, Action ret) { callback[id] = std::move(ret); }
    /// Called by the animation.
    void ExcuteEvent(int32_t id);

    LAYOUT_HANDLERS(ExcuteEvent)

private:
    std::map<int32_t, Action> callback;
};
