#pragma once

#include "engine/Layout.h"
#include "engine/render/Geometry.h"

/// The window or screen that the game is shown on, in pixels.
class Screen
{
public:
    static int width();
    static int height();
    /// The window tells its size whenever that changes.
    static void setSize(int width, int height);
    /// The game is drawn in so many lines at most, and shows as large as the window: fewer pixels are less work. 0: as
    /// many as the window has.
    static void setMostLines(int lines);
    /// Without notches and rounded corners. Measured from the bottom left.
    static Rect safeArea();
};

/// The interface is designed for 1280 × 720 units. Its root is the middle of the screen, and one unit is one unit of
/// the world there. On a wider screen more shows at the sides, on a narrower one more above and below.
class UIRoot : public Component
{
public:
    int manualWidth = 1280;
    int manualHeight = 720;

    static Ref<UIRoot> find();

    /// How many units high the screen is.
    int activeHeight() const;
    int activeWidth() const;
    /// Units per pixel.
    float pixelSizeAdjustment() const;
    Vec2 fromPixels(Vec2 pixel) const; // pixels from the bottom left
    Vec2 toPixels(Vec2 point) const;

    LAYOUT_FIELDS(manualWidth, manualHeight)
};
LAYOUT_COMPILED_ONCE(UIRoot)
