/*
 * While the button is held, a repeating call clicks it every 0.2 seconds; release, the start of a
 * drag and disabling cancel that call.
 */
#include "ui/UIButtonPress.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"

namespace
{
COMPONENT(UIButtonPress)
}

void UIButtonPress::enabled()
{
    CancelCalls(this);
    uiButton = object()->get<Button>();
}

void UIButtonPress::disabled() { CancelCalls(this); }

void UIButtonPress::pressed(bool down)
{
    // Cancelled before the new call is scheduled, so that two presses in a row do not double the
    // clicks.
    CancelCalls(this);
    lastPressState = down;
    if (down) CallEvery(0.2f, 0.2f, {this, &UIButtonPress::invokePressItem});
}

void UIButtonPress::dragStarted() { pressed(false); }

void UIButtonPress::invokePressItem()
{
    // The last click may have disabled the button.
    if (!lastPressState || !uiButton || !uiButton->isActive()) return;
    Touch::forget(object()); // releasing the button is not another click
    TouchArea::on(uiButton->object())->click();
}
