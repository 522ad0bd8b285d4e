#include "ui/EventInAnimation.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(EventInAnimation)
}

void EventInAnimation::ExcuteEvent(int32_t id)
{
    // Out of the list first: the action may set the next one of the same number.
    if (const auto event = callback.extract(id)) event.mapped()();
}
