/*
 * Compares the safe area with the last applied one on each layout pass, and sets new anchors only
 * after a change.
 */
#include "ui/UISafeWidget.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"

namespace
{
COMPONENT(UISafeWidget)
}

void UISafeWidget::layOut()
{
    if (const Rect area = Screen::safeArea(); area != lastSafeArea) ApplySafeArea(area);
}

void UISafeWidget::ApplySafeArea(const Rect& area)
{
    setAnchors(anchorsTo(area));
    lastSafeArea = area;
}

Widget::Anchors UISafeWidget::anchorsTo(const Rect& area)
{
    // Anchors are shares of the screen: an area that starts at pixel 100 of 2000 gets the left
    // anchor 0.05.
    const float width = static_cast<float>(Screen::width()), height = static_cast<float>(Screen::height());
    const auto root = UIRoot::find();
    const Ref<GameObject> screen = root ? root->object() : nullptr;
    return {{screen, "", area.x0 / width},
            {screen, "", area.x1 / width},
            {screen, "", area.y0 / height},
            {screen, "", area.y1 / height}};
}
