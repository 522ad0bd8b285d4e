#pragma once

#include "engine/Layout.h"
#include "engine/ui/TouchHandler.h"

/// Reports touches on its object to listeners. The object need not be a control. For the touch that causes an event, see
/// Touch::current().
class TouchEvents : public Component, public TouchHandler
{
public:
    EventList onClick; // main event
    EventList onPress, onRelease, onLongPress, onDragStart, onDrag, onDragEnd;

    /// Returns the object's TouchEvents component, or adds one. Also adds a touch area if the object has none.
    static Ref<TouchEvents> of(const Ref<GameObject>& object);

    EventList* event(const std::string& name) override;
    void pressed(bool down) override { down ? onPress() : onRelease(); }
    void clicked() override { onClick(); }
    void longPressed() override { onLongPress(); }
    void dragStarted() override { onDragStart(); }
    void dragged(Vec2) override { onDrag(); }
    void dragEnded() override { onDragEnd(); }

protected:
    void created() override;
};
