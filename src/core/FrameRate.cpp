#include "core/FrameRate.h"

#include "engine/App.h"

COMPONENT(FrameRate)

void FrameRate::started() { App::setFrameRate(framerate); }
