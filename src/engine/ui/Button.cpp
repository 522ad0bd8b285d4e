/*
 * Maps presses and clicks to the button's event lists, with Current<Button> set during delivery.
 */
#include "engine/ui/Button.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(Button)

namespace
{
COMPONENT(Button)
TEMPLATE("UI/Button.prefab", Button)
} // namespace

EventList* Button::event(const std::string& name)
{
    return name.empty() || name == "onClick" ? &onClick
           : name == "onPress"               ? &onPress
           : name == "onRelease"             ? &onRelease
                                             : nullptr;
}

void Button::pressed(bool down)
{
    // Updates the state and look first, so that handlers of onPress and onRelease already find the
    // new state.
    Control::pressed(down);
    const Current<Button> current(this);
    down ? onPress() : onRelease();
}

void Button::clicked()
{
    const Current<Button> current(this);
    onClick();
}
