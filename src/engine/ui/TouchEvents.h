#pragma once

#include "engine/Layout.h"
#include "engine/ui/TouchHandler.h"

/// Forwards the touch events of its object, which need not be a control, to listeners. Touch::current() has the details.
class TouchEvents : public Component, public TouchHandler
{
public:
    EventList onClick; // main event
    EventList onPress, onRelease, onLongPress, onDragStart, onDrag, onDragEnd;

    /// Returns the object's component, or adds one with a touch area.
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
