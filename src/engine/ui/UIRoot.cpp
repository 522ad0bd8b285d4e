/*
 * Converts between screen pixels and the units in which layouts are designed. Screen derives the
 * rendered size from the window size and the line limit; UIRoot calculates its scale from that
 * size at each call, so a new size takes effect without an update.
 */
#include "engine/ui/UIRoot.h"

#include "engine/LayoutBuilder.h"
#include "engine/Scene.h"

LAYOUT_COMPILED_HERE(UIRoot)

namespace
{
int screenWidth = 1280, screenHeight = 720;
int windowWidth = screenWidth, windowHeight = screenHeight, mostLines = 0;
COMPONENT(UIRoot)
} // namespace

int Screen::width() { return screenWidth; }
int Screen::height() { return screenHeight; }
void Screen::setSize(int width, int height)
{
    windowWidth = std::max(width, 1);
    windowHeight = std::max(height, 1);
    // Applies the line limit again to the new window size.
    setMostLines(mostLines);
}
void Screen::setMostLines(int lines)
{
    mostLines = lines;
    screenWidth = windowWidth;
    screenHeight = windowHeight;
    if (lines <= 0 || lines >= windowHeight) return;
    const float shape = static_cast<float>(windowWidth) / static_cast<float>(windowHeight);
    // Keeps the window's shape: 1600 × 800 with 400 lines gives 800 × 400.
    screenWidth = std::max(static_cast<int>(shape * static_cast<float>(lines)), 1);
    screenHeight = lines;
}
Rect Screen::safeArea() { return {0, 0, static_cast<float>(screenWidth), static_cast<float>(screenHeight)}; }

Ref<UIRoot> UIRoot::find()
{
    static Ref<UIRoot> root;
    if (!root) root = Scenes::findComponent<UIRoot>();
    return root;
}

int UIRoot::activeHeight() const
{
    const float screen = static_cast<float>(Screen::width()) / static_cast<float>(Screen::height());
    const float design = static_cast<float>(manualWidth) / static_cast<float>(manualHeight);
    // A narrower screen keeps the design width and gains height: 1024 × 768 with a 1280 × 720
    // design gives 1280 / 1.333 = 960 units.
    return screen >= design ? manualHeight : static_cast<int>(std::lround(static_cast<float>(manualWidth) / screen));
}

int UIRoot::activeWidth() const
{
    return static_cast<int>(std::lround(static_cast<float>(Screen::width()) * pixelSizeAdjustment()));
}

float UIRoot::pixelSizeAdjustment() const
{
    return static_cast<float>(activeHeight()) / static_cast<float>(Screen::height());
}

Vec2 UIRoot::fromPixels(Vec2 pixel) const
{
    const Vec2 middle{static_cast<float>(Screen::width()) / 2, static_cast<float>(Screen::height()) / 2};
    // The middle of the screen corresponds to the root's world position. At 1024 × 768, with 1.25
    // units per pixel, pixel (0, 0) lies 640 units to the left of it and 480 below.
    return Vec2(object()->worldPosition()) + (pixel - middle) * pixelSizeAdjustment();
}

Vec2 UIRoot::toPixels(Vec2 point) const
{
    const Vec2 middle{static_cast<float>(Screen::width()) / 2, static_cast<float>(Screen::height()) / 2};
    return (point - Vec2(object()->worldPosition())) * (1 / pixelSizeAdjustment()) + middle;
}
