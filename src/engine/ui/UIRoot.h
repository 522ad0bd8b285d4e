#pragma once

#include "engine/Layout.h"
#include "engine/render/Geometry.h"

/// Size of the rendered picture in pixels, which can differ from the window's.
class Screen
{
public:
    static int width();
    static int height();
    /// Sets the window size, in pixels, to which the user interface adapts. Does not resize the window itself.
    static void setSize(int width, int height);
    /// Limits the rendering resolution to `lines`; the picture is scaled up to the window. 0: no limit.
    static void setMostLines(int lines);
    /// Returns the usable area of the screen, in pixels from the bottom left.
    static Rect safeArea();
};

/// Root of the user interface, at the centre of the screen. Layouts are designed for 1280 × 720 units; wider screens show more
/// at the sides, narrower ones more above and below.
class UIRoot : public Component
{
public:
    int manualWidth = 1280;
    int manualHeight = 720;

    static Ref<UIRoot> find();

    /// Returns the height of the screen in units.
    int activeHeight() const;
    int activeWidth() const;
    /// Units per pixel.
    float pixelSizeAdjustment() const;
    Vec2 fromPixels(Vec2 pixel) const; // from the bottom left
    Vec2 toPixels(Vec2 point) const;

    LAYOUT_FIELDS(manualWidth, manualHeight)
};
LAYOUT_COMPILED_ONCE(UIRoot)
