/*
 * Compares the safe area of the screen with the last one applied at each update, and sets the
 * panel's anchors only after a change.
 */
#include "ui/CanvasSafeArea.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"
#include "ui/UISafeWidget.h"

namespace
{
COMPONENT(CanvasSafeArea)
}

void CanvasSafeArea::updated()
{
    if (const Rect area = Screen::safeArea(); area != lastSafeArea) ApplySafeArea(area);
}

void CanvasSafeArea::ApplySafeArea(const Rect& area)
{
    lastSafeArea = area;
    if (panel) panel->setAnchors(UISafeWidget::anchorsTo(area));
}
