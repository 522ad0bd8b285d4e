/*
 * Fits a background to the aspect ratio of the screen, once at the start or in every frame.
 */
#include "ui/UIBackScreen.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"

namespace
{
COMPONENT(UIBackScreen)
}

void UIBackScreen::started() { PixelSizeAdjustment(); }

void UIBackScreen::updated()
{
    if (!runOnlyOnce) PixelSizeAdjustment();
}

void UIBackScreen::PixelSizeAdjustment()
{
    const auto root = UIRoot::find();
    if (!root) return;
    const float design = static_cast<float>(root->manualWidth) / static_cast<float>(root->manualHeight);
    const float screen = static_cast<float>(Screen::width()) / static_cast<float>(Screen::height());
    // The two quotients are reciprocals, so the scale is never below 1: a 16:9 design on a 20:9
    // screen gives 1.25.
    const float scale = std::max(screen / design, design / screen);
    object()->setScale({scale, scale, object()->scale().z});
}
