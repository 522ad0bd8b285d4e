#pragma once

#include "engine/ui/Control.h"

class Button : public Control
{
public:
    EventList onClick;   // main event
    EventList onPress;   // touch down
    EventList onRelease; // touch up, wherever the finger is

    /// The button whose onClick, onPress or onRelease event is being delivered; null otherwise.
    static const Ref<Button>& current() { return Current<Button>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "Button"; }
    void pressed(bool down) override;
    void clicked() override;
};
LAYOUT_COMPILED_ONCE(Button)
