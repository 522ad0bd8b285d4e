#pragma once

#include "engine/ui/Panel.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/TouchHandler.h"

/// Moves what is larger than the clipping panel on its object. It moves that object one way and the panel's clip offset
/// the other, so that the view stays where it is. It is dragged by all touch areas below its object, unless a control
/// there keeps its drags, and by a DragScrollView from elsewhere.
class UIScrollView : public Component, public TouchHandler
{
public:
    MEMBER_ENUM(Movement, int32_t, Horizontal, Vertical, Unrestricted, Custom)
    Movement movement = Movement::Vertical;
    Vec2 customMovement{1, 0}; // how much of a drag counts in each direction

    /// What happens after a drag: it stops at the bounds; it slides on; or it can be pulled out of them, too, and
    /// springs back.
    MEMBER_ENUM(DragEffect, int32_t, None, Momentum, MomentumAndSpring)
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    float momentumAmount = 1;
    float scrollWheelFactor = 1;
    bool restrictWithinPanel = true;
    bool disableDragIfFits = false;

    /// Which side of the contents it shows at the start.
    Pivot contentPivot = Pivot::TopLeft;

    Ref<ScrollBar> horizontalScrollBar, verticalScrollBar;
    MEMBER_ENUM(ShowCondition, int32_t, Always, OnlyIfNeeded, WhenDragging)
    ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;

    EventList onDragFinished; // its main event

    Ref<Panel> panel() const { return object()->get<Panel>(); }
    /// Around the contents, in its object's space. A subclass may supply them without measuring.
    virtual Rect bounds();
    /// The contents have changed: measures them again, and adapts the scroll bars. Who was at the start stays there.
    void contentsChanged();

    /// Makes the view as high as a text in it, around a middle in the space of its frame. A text of more than `most` units
    /// can be scrolled. Returns the room that it takes, which is at least `least`.
    float growAround(const Ref<Widget>& text, Vec2 middle, float least, float most);

    bool canMoveHorizontally() const;
    bool canMoveVertically() const;
    /// Whether a drag moves it.
    virtual bool shouldMove();

    // ---- Moving
    /// To the start, or to the far end.
    void resetPosition();
    void LastPosition();
    /// From 0, 0 for the top left to 1, 1 for the bottom right of the contents.
    void setDragAmount(float x, float y, bool updatesScrollBars = true);
    /// Stays where it is as far as the present contents allow.
    void updatePosition();
    void moveBy(Vec2 units);
    void moveTo(Vec2 position); // of its object
    /// Back to the nearest place at which the view is within the contents, at once or with a spring; true when it was
    /// elsewhere.
    bool restrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    /// Moves its object towards a place; strength 8 takes about half a second.
    void springTo(Vec2 position, float strength);
    virtual void disableSpring();
    /// It lies still, until it is moved again.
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
    bool isAtStart_ = true; // and stays there when the contents change
    bool keepsScrollBars_ = false;
    Vec2 draggedInFrame_, momentum_; // the momentum is in units per second
    std::optional<Vec2> springTarget_;
    TaskHandle spring_;
    Vec2 springLeft_; // to the target
    float springStrength_ = 0;
};
LAYOUT_COMPILED_ONCE(UIScrollView)
