#pragma once

#include "engine/Layout.h"

#include <map>

/// Callbacks for the numbered events of an animation. Each callback runs only once.
class EventInAnimation : public Component
{
public:
    void SetEvent(int32_t id, Action ret) { callback[id] = std::move(ret); }
    /// Runs the callback of event `id`, and removes it. Layouts call this at the end of an animation: "onFinished":
    /// ["ExcuteEvent", 1].
    void ExcuteEvent(int32_t id);

    LAYOUT_HANDLERS(ExcuteEvent)

private:
    std::map<int32_t, Action> callback;
};
