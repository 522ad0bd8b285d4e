/*
 * Looks up listener lists by name, and gives each object with TouchEvents a touch area, without
 * which no hit test would find it.
 */
#include "engine/ui/TouchEvents.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/TouchArea.h"

namespace
{
COMPONENT(TouchEvents)
}

Ref<TouchEvents> TouchEvents::of(const Ref<GameObject>& object)
{
    // An existing area is returned unchanged, so calling this here and in created() does not add a
    // second one.
    TouchArea::on(object);
    return object->getOrAdd<TouchEvents>();
}

void TouchEvents::created() { TouchArea::on(object()); }

// Names must match exactly. The result points into this component and is null for unknown names.
EventList* TouchEvents::event(const std::string& name)
{
    const std::pair<const char*, EventList*> events[] = {{"", &onClick},
                                                         {"onClick", &onClick},
                                                         {"onPress", &onPress},
                                                         {"onRelease", &onRelease},
                                                         {"onLongPress", &onLongPress},
                                                         {"onDragStart", &onDragStart},
                                                         {"onDrag", &onDrag},
                                                         {"onDragEnd", &onDragEnd}};
    for (const auto& [known, event] : events)
        if (name == known) return event;
    return nullptr;
}
