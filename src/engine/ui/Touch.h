#pragma once

#include "engine/Layout.h"
#include "engine/render/Geometry.h"

/// Hooks for the touches of its object, which has a TouchArea. A component also derives from this. Meanwhile
/// Touch::current() is the finger, except for the wheel, hovering, keys and texts.
class TouchHandler
{
public:
    virtual ~TouchHandler() = default;
    virtual void pressed(bool) {} // down, and up again, wherever that is
    virtual void clicked() {}     // up again on the same area, unless somebody has cancelled the click
    virtual void longPressed() {} // held for half a second without moving
    virtual void dragStarted() {}
    virtual void dragged(Vec2) {} // by how many units since the last time
    virtual void dragEnded() {}
    virtual void scrolled(float) {} // the mouse wheel, over it
    virtual void hovered(bool) {}   // the mouse without a button
    virtual void selected(bool) {}  // keys and texts go to it from now on, or no more
    virtual void keyPressed(int) {} // see Key below
    virtual void textEntered(const std::string&) {}

    /// A scroll view around it does not move when it is dragged, and it hears of the smallest movement.
    virtual bool keepsDrags() const { return false; }
    /// Nobody on its object hears of anything but drags and the wheel.
    virtual bool refusesTouches() const { return false; }
    /// Clicks count also while the reply to an earlier one is awaited, and right after it: see TouchArea::awaitReply.
    virtual bool takesEveryClick() const { return false; }

    // ---- For those who deliver: calls the hook of all active ones on an object.
    using Hook = std::function<void(TouchHandler&)>;
    static void tell(const Ref<GameObject>& object, const Hook& hook);
    /// Unless one of them refuses.
    static void tellWilling(const Ref<GameObject>& object, const Hook& hook);
    /// Only the scroll view around the object, if there is one.
    static void tellScrollView(const Ref<GameObject>& object, const Hook& hook);
    static bool keepsDrags(const Ref<GameObject>& object);
    static bool takesEveryClick(const Ref<GameObject>& object);
};

/// The part of an object that fingers reach. The topmost one under a finger gets it: the one that is drawn last, by
/// the depth of its panel, then of its widget. That is the one on its object, or else the lowest below it, or the
/// nearest above. What is clipped or transparent gets nothing.
class TouchArea : public Component
{
public:
    Rect rect() const { return rect_; }
    void setRect(const Rect& rect) { rect_ = rect; }
    bool containsWorld(Vec2 point) const;

    /// The one on this object; a new one follows the size of its widget.
    static Ref<TouchArea> on(const Ref<GameObject>& object);

    /// A finger has tapped it, or does as if. Nobody hears of it while a reply is awaited.
    void click();
    bool takesClicks() const;

    /// One press, one request: whoever sends a request for the player keeps what this returns until the reply is there
    /// or cannot come any more. So long, but for five seconds at most, the area whose click has led to the request takes
    /// no other one. Null when nothing is being clicked: then the program itself has asked.
    static std::shared_ptr<const void> awaitReply();
    /// A second tap can follow that is not meant for what shows after the reply. So the area takes no other click for half
    /// a second, and for a moment after a later reply, also when it has been switched off and on meanwhile, as the rows of
    /// a list are.
    bool hasJustAsked() const;
    /// For a click that a second one would undo, without a request: a quick one belongs to the first.
    static void takeDoubleTapAsOne() { awaitReply(); }

    LAYOUT_FIELDS((rect_, "rect"))

protected:
    void enabled() override;
    void disabled() override;

private:
    bool awaitsReply() const;

    Rect rect_{-50, -50, 50, 50};
    std::weak_ptr<const double> reply_; // awaited since this time; whoever waits for it keeps it
    double askedUntil_ = 0;             // so long it has just asked
};
LAYOUT_COMPILED_ONCE(TouchArea)

/// A finger on the screen; the mouse is finger 0 while its left button is down. It is there for one frame at least.
class Touch final : public Object
{
public:
    Touch(int id, Vec2 pixel);
    const int id;

    Vec2 pixel() const { return pixel_; }                      // from the bottom left
    Vec2 pixelsMoved() const { return pixel_ - pixelBefore_; } // since the last frame
    Vec2 world() const;                                        // on the interface
    Vec2 unitsDragged() const { return unitsDragged_; }        // of the drag that is being told
    float seconds() const;                                     // since it went down

    /// What it went down on, and what is under it now: none for the world behind the windows.
    const Ref<GameObject>& pressed() const { return pressed_; }
    Ref<GameObject> object() const { return objectAt(pixel_); }

    /// So many units a finger moves that means to lie still.
    static constexpr float moveThreshold = 12;

    /// It is not reported as a click when it goes up.
    void cancelClick() { clicks_ = false; }
    bool clicks() const { return clicks_; }

    /// The one whose event is being delivered.
    static Ref<Touch> current();
    /// All that are down, the first one first.
    static std::vector<Ref<Touch>> all();
    static Ref<Touch> find(int id);

    /// Where a finger or the mouse was last, also after it has gone up.
    static Vec2 lastPixel();
    static Vec2 lastWorld();
    static Ref<GameObject> objectAt(Vec2 pixel);

    // ---- Keys. Keys and texts go to the object that was pressed last, or that was selected.
    static const Ref<GameObject>& selected();
    static void select(const Ref<GameObject>& object);
    /// The phone's back key, or Escape, went down or up in this frame.
    static bool backPressed();
    static bool backReleased();
    /// Any key, whoever it was typed for, went up in this frame.
    static bool keyReleased(int key);
    /// The back key went down, and nobody else hears of this press or its end: one press does one thing.
    static bool takeBackPress();
    /// The same for who waits until it goes up.
    static bool takeBackRelease() { return std::exchange(backReleased_, false); }

private:
    friend struct Touches; // in TouchInput.cpp: moves them and tells of it
    static std::vector<std::unique_ptr<Touch>> all_;
    static Vec2 lastPixel_;
    static bool backPressed_, backReleased_, backIsTaken_;
    static std::vector<int> keysReleased_;

    Vec2 pixel_, pixelBefore_; // now, and in the last frame
    Vec2 start_, told_;        // where it went down, and where it was when a drag was told last
    Vec2 unitsDragged_;
    double since_;
    uint64_t frame_;
    Ref<GameObject> pressed_;
    bool clicks_ = true, moved_ = false, drags_ = false, longPressTold_ = false;
};

/// SDL's codes of the keys that the toolkit knows.
namespace Key
{
constexpr int Backspace = 8, Enter = 13, Escape = 27, Delete = 127;
constexpr int Home = 0x4000004A, End = 0x4000004D, Right = 0x4000004F, Left = 0x40000050, KeypadEnter = 0x40000058,
              Back = 0x4000010E;
} // namespace Key
