#include "ui/EventInAnimation.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(EventInAnimation)
}

void EventInAnimation::ExcuteEvent(int32_t id)
{
    // Removed before the call: the action may set the next callback for this number.
    if (const auto event = callback.extract(id)) event.mapped()();
}
