#pragma once

#include "engine/ui/Panel.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/TouchHandler.h"

/// Scroll view for contents that can be larger than the clipping panel on its object. Scrolls by moving the object one way and
/// the panel's clip offset the other way. To scroll the view by drags outside of it, see DragScrollView.
class UIScrollView : public Component, public TouchHandler
{
public:
    MEMBER_ENUM(Movement, int32_t, Horizontal, Vertical, Unrestricted, Custom)
    Movement movement = Movement::Vertical;
    Vec2 customMovement{1, 0}; // factors of a drag in each direction

    /// Movement of the contents after a drag. None: they stop. Momentum: they slide on. MomentumAndSpring: they slide on, and
    /// spring back if they were dragged too far.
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
    /// Returns the bounding rectangle of the contents in the object's space. The result is cached, and can miss recent changes
    /// of the contents.
    virtual Rect bounds();
    /// Adapts the view to changed contents: updates the scroll bars, and shows the start of the contents if the view has not
    /// been scrolled since resetPosition().
    void contentsChanged();

    /// Fits the view to the height of `text`, up to `most` units, and centres the view at `middle`. Returns the height of the
    /// view, but at least `least`.
    float growAround(const Ref<Widget>& text, Vec2 middle, float least, float most);

    bool canMoveHorizontally() const;
    bool canMoveVertically() const;
    /// Whether drags scroll the view.
    virtual bool shouldMove();

    // ---- Scrolling
    /// Scrolls to the start of the contents: see `contentPivot`.
    void resetPosition();
    /// Scrolls vertically to the end of the contents. Does nothing while the view is inactive.
    void LastPosition();
    /// Scrolls to a position from 0, 0 (top left) to 1, 1 (bottom right) of the contents.
    void setDragAmount(float x, float y, bool updatesScrollBars = true);
    /// Adapts the view to changed contents, and keeps its scroll position as far as possible.
    void updatePosition();
    void moveBy(Vec2 units);
    void moveTo(Vec2 position); // of its object
    /// Scrolls the view back if it was scrolled beyond its contents, immediately or with a spring. Returns whether that was
    /// necessary.
    bool restrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    /// Moves the object to `position`: with an animation if the object is active, otherwise immediately. A higher `strength` is
    /// faster.
    void springTo(Vec2 position, float strength);
    virtual void disableSpring();
    /// Stops the momentum and the spring animation.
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
