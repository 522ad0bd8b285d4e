#pragma once

#include "engine/Layout.h"
#include "engine/ui/TouchHandler.h"

/// Tells others of the touches on its object, which need not be a control. Who wants to know more asks
/// Touch::current().
class TouchEvents : public Component, public TouchHandler
{
public:
    EventList onClick; // its main event
    EventList onPress, onRelease, onLongPress, onDragStart, onDrag, onDragEnd;

    /// The one on this object, or a new one, with a touch area.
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
