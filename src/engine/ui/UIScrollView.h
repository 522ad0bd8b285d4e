#pragma once

#include "engine/ui/Panel.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/TouchHandler.h"

/// Scroll view for contents larger than the clipping panel on its object. Moves the object one way and the panel's clip offset
/// the other. Dragged by all touch areas below its object, unless a control keeps its drags, and by DragScrollView.
class UIScrollView : public Component, public TouchHandler
{
public:
    MEMBER_ENUM(Movement, int32_t, Horizontal, Vertical, Unrestricted, Custom)
    Movement movement = Movement::Vertical;
    Vec2 customMovement{1, 0}; // factors of a drag in each direction

    /// After a drag: stop at the bounds (None), slide on (Momentum), or also allow overscrolling, and spring back.
    MEMBER_ENUM(DragEffect, int32_t, None, Momentum, MomentumAndSpring)
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    float momentumAmount = 1;
    float scrollWheelFactor = 1;
    bool restrictWithinPanel = true;
    bool disableDragIfFits = false;

    /// Initially visible side of the contents.
    Pivot contentPivot = Pivot::TopLeft;

    Ref<ScrollBar> horizontalScrollBar, verticalScrollBar;
    MEMBER_ENUM(ShowCondition, int32_t, Always, OnlyIfNeeded, WhenDragging)
    ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;

    EventList onDragFinished; // main event

    Ref<Panel> panel() const { return object()->get<Panel>(); }
    /// Returns the bounding rectangle of the contents in the object's space. Subclasses can supply it without measuring.
    virtual Rect bounds();
    /// Measures changed contents, and updates the scroll bars. A view at the start of its contents stays there.
    void contentsChanged();

    /// Fits the view to the height of `text`, up to `most` units, and centres the view at `middle`. Returns the height of the
    /// view, or `least` if that is larger.
    float growAround(const Ref<Widget>& text, Vec2 middle, float least, float most);

    bool canMoveHorizontally() const;
    bool canMoveVertically() const;
    /// Whether drags scroll the view.
    virtual bool shouldMove();

    // ---- Scrolling
    /// Scrolls to the start of the contents: see `contentPivot`.
    void resetPosition();
    /// Scrolls to the end of the contents.
    void LastPosition();
    /// Scrolls to a position from 0, 0 (top left) to 1, 1 (bottom right) of the contents.
    void setDragAmount(float x, float y, bool updatesScrollBars = true);
    /// Keeps the position as far as the changed contents allow.
    void updatePosition();
    void moveBy(Vec2 units);
    void moveTo(Vec2 position); // of its object
    /// Scrolls back into the bounds, immediately or with a spring. Returns whether it was outside.
    bool restrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    /// Moves the object to `position` with an animation. A higher strength is faster.
    void springTo(Vec2 position, float strength);
    virtual void disableSpring();
    /// Stops all movement.
    void stop();
    void updateScrollBars();

    EventList* event(const std::string& name) override;
    void pressed(bool down) override;
    void dragStarted() override;
    void dragged(Vec2 units) override;
    void dragEnded() override;
    void scrolled(float steps) override;

    LAYOUT_FIELDS(movement, customMovement, dragEffect, momentumAmount, scrollWheelFactor, restrictWithinPanel,
                  disableDragIfFits, contentPivot, showScrollBars)
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    void enabled() override;
    void updated() override;
    void disabled() override;

private:
    Vec2 correctionAfter(Vec2 move);
    Task Spring();
    void scrollBarMoved();

    std::optional<Rect> bounds_;
    bool pressed_ = false, dragging_ = false, startsDragging_ = false;
    bool isAtStart_ = true; // keeps the view at the start when the contents change
    bool keepsScrollBars_ = false;
    Vec2 draggedInFrame_, momentum_; // momentum in units per second
    std::optional<Vec2> springTarget_;
    TaskHandle spring_;
    Vec2 springLeft_; // distance to the target
    float springStrength_ = 0;
};
LAYOUT_COMPILED_ONCE(UIScrollView)
