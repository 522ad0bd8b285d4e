#pragma once

#include "engine/ui/Control.h"

class Button : public Control
{
public:
    EventList onClick;   // its main event
    EventList onPress;   // a finger goes down on it
    EventList onRelease; // and up again, wherever that is

    /// The one whose event is being delivered.
    static const Ref<Button>& current() { return Current<Button>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "Button"; }
    void pressed(bool down) override;
    void clicked() override;
};
LAYOUT_COMPILED_ONCE(Button)
