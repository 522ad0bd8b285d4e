/*
 * Gives the widget the active size of the UI root, once at the start or in every frame.
 */
#include "ui/UIResizeScreen.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIResizeScreen)
}

void UIResizeScreen::started()
{
    root = UIRoot::find();
    widget = object()->get<Widget>();
    ResizeScreen();
}

void UIResizeScreen::updated()
{
    if (!runOnlyOnce) ResizeScreen();
}

void UIResizeScreen::ResizeScreen()
{
    if (!root || !widget) return;
    widget->setSize(root->activeWidth(), root->activeHeight());
    if (!scaleAdjustment) return;
    // With a design height of 720 and an active height of 960, the scale is 0.75.
    const float scale = static_cast<float>(std::max(root->manualHeight, 2)) / static_cast<float>(root->activeHeight());
    object()->setScale({scale, scale, object()->scale().z});
}
