/*
 * Sizes a picture from the aspect ratios of screen and picture, and centres it on the world
 * origin. Showing the object clears bDone, and the next update resizes again.
 */
#include "ui/UIResizeImage.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIResizeImage)
}

void UIResizeImage::enabled() { bDone = false; }

void UIResizeImage::updated()
{
    if (!bDone || !runOnlyOnce) Resize();
}

void UIResizeImage::Resize()
{
    if (!root) root = UIRoot::find();
    if (!widget) widget = object()->get<Widget>();
    // Leaves bDone false, so the next update tries again.
    if (!root || !widget) return;

    constexpr int seam = 2; // added to the screen size, against visible edges
    const Rect safe = Screen::safeArea();
    const bool inset = safe.x0 != 0 || safe.y0 != 0;
    const float screen = static_cast<float>(Screen::width()) / static_cast<float>(Screen::height());
    const float picture = widget->aspectRatio();
    // On a screen of 2:1, a 16:9 picture (1.78) is the narrower one. By default its width then
    // follows the screen and its height overflows; with imageBase its height follows, and bars
    // remain at the sides.
    if (imageBase ? picture < screen : picture > screen) {
        widget->setAspect(Widget::Aspect::BasedOnHeight, picture);
        widget->setHeight(seam + (inset ? root->manualHeight : root->activeHeight()));
    } else {
        widget->setAspect(Widget::Aspect::BasedOnWidth, picture);
        widget->setWidth(seam + (inset ? root->manualWidth : root->activeWidth()));
    }
    object()->setWorldPosition({0, 0, object()->worldPosition().z});
    bDone = true;
}

// The width follows from the aspect ratio: 722 * 16 / 9 is about 1283.
void UIResizeImage::Clear16_9()
{
    if (!widget) widget = object()->get<Widget>();
    if (!widget) return;
    widget->setAnchors({});
    widget->setAspect(Widget::Aspect::BasedOnHeight, 16.0f / 9);
    widget->setHeight(722);
    widget->resizesTouchArea = true;
}
