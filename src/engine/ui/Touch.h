#pragma once

#include "engine/Layout.h"
#include "engine/render/Geometry.h"

/// What components on an object with a TouchArea may want to know. A component also derives from this.
class TouchHandler
{
public:
    virtual ~TouchHandler() = default;
    virtual void onPress(bool) {} // down, and up again, wherever that is
    virtual void onClick() {}     // up again on the same area, unless it was dragged
    virtual void onLongPress() {}
    virtual void onDragStart() {}
    virtual void onDrag(Vec2) {} // by how many units since the last time
    virtual void onDragEnd() {}
    virtual void onScroll(float) {} // the mouse wheel, over it
    virtual void onKey(int) {}      // while it is selected
    virtual void onSelect(bool) {}
};

/// The part of an object that fingers reach. The topmost one under a finger gets it: by the depth of its panel, then
/// of the widget on or above its object.
class TouchArea : public Component
{
public:
    Rect rect() const { return rect_; }
    void setRect(const Rect& rect) { rect_ = rect; }
    bool containsWorld(Vec2 point) const;

    LAYOUT_FIELDS((rect_, "rect"))

protected:
    void enabled() override;
    void disabled() override;

private:
    Rect rect_{-50, -50, 50, 50};
};
