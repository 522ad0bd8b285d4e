#pragma once

#include "engine/GameObject.h"
#include "engine/Math.h"

/// Interface for components that handle touch, mouse and keyboard input. An object can be touched only if it has a TouchArea.
/// For the touch that causes an event, see Touch::current().
class TouchHandler
{
public:
    virtual ~TouchHandler() = default;
    virtual void pressed(bool) {} // touch down (true), and up (false) anywhere
    virtual void clicked() {}     // touch up on the same area, unless cancelled
    virtual void longPressed() {} // held for half a second without moving
    virtual void dragStarted() {}
    virtual void dragged(Vec2) {} // units since the last event
    virtual void dragEnded() {}
    virtual void scrolled(float) {} // steps of the mouse wheel
    virtual void hovered(bool) {}   // mouse over the area without a button: true in each frame, false at the end
    virtual void selected(bool) {}  // received (true) or lost (false) input focus
    virtual void keyPressed(int) {} // a code of namespace Key
    virtual void textEntered(const std::string&) {}
    /// Handles a change of the text that an input method is composing. Receives this text, and the character index of the caret
    /// in it. An empty text ends the composition.
    virtual void textComposed(const std::string&, size_t) {}
    virtual void composingEnds() {} // the composition was cancelled

    /// Whether drags belong to this object, from the smallest movement on, and not to a scroll view around it.
    virtual bool keepsDrags() const { return false; }
    /// Whether presses and clicks on the object are ignored, as for disabled controls.
    virtual bool refusesTouches() const { return false; }
    /// Whether the object accepts clicks even while a request from an earlier click awaits its reply: see
    /// TouchArea::awaitReply.
    virtual bool takesEveryClick() const { return false; }

    // ---- Event delivery: calls the hook of all active handlers on an object.
    using Hook = std::function<void(TouchHandler&)>;
    static void tell(const Ref<GameObject>& object, const Hook& hook);
    /// Calls `hook` for the active handlers on `object`. Does nothing if one of the object's handlers refuses touches.
    static void tellWilling(const Ref<GameObject>& object, const Hook& hook);
    /// Calls `hook` for the nearest scroll view from `object` upwards, if it is active and not on `object` itself.
    static void tellScrollView(const Ref<GameObject>& object, const Hook& hook);
    static bool keepsDrags(const Ref<GameObject>& object);
    static bool takesEveryClick(const Ref<GameObject>& object);
};

/// SDL key codes that the user interface handles. Ctrl+A, Ctrl+X and Ctrl+C arrive as SelectAll, Cut and Copy.
namespace Key
{
constexpr int Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Delete = 127;
constexpr int Home = 0x4000004A, End = 0x4000004D, Right = 0x4000004F, Left = 0x40000050, Down = 0x40000051,
              Up = 0x40000052, KeypadEnter = 0x40000058, Back = 0x4000010E;
constexpr int escapePlace = 41; // SDL scancode
constexpr int SelectAll = 0x40000077, Cut = 0x4000007B, Copy = 0x4000007C;
} // namespace Key
