/*
 * Passes the framerate field to App once, when the component starts.
 */
#include "core/FrameRate.h"

#include "engine/App.h"
#include "engine/LayoutBuilder.h"

COMPONENT(FrameRate)

void FrameRate::started() { App::setFrameRate(framerate); }
