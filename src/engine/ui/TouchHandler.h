#pragma once

#include "engine/GameObject.h"
#include "engine/Math.h"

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
    virtual void hovered(bool) {}   // the mouse is over it, without a button: told in each frame, and its end once
    virtual void selected(bool) {}  // keys and texts go to it from now on, or no more
    virtual void keyPressed(int) {} // see Key below
    virtual void textEntered(const std::string&) {}
    /// By an input method: it may still change. The caret stands before the letter of this number.
    virtual void textComposed(const std::string&, size_t) {}
    virtual void composingEnds() {} // the input method forgets it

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

/// SDL's codes of the keys that the toolkit knows. Ctrl+A is told as SelectAll, and so on.
namespace Key
{
constexpr int Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Delete = 127;
constexpr int Home = 0x4000004A, End = 0x4000004D, Right = 0x4000004F, Left = 0x40000050, Down = 0x40000051,
              Up = 0x40000052, KeypadEnter = 0x40000058, Back = 0x4000010E;
constexpr int escapePlace = 41; // on the keyboard
constexpr int SelectAll = 0x40000077, Cut = 0x4000007B, Copy = 0x4000007C;
} // namespace Key
