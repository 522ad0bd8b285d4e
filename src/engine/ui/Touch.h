#pragma once

#include "engine/GameObject.h"
#include "engine/Math.h"

/// A touch: a finger on the screen, the left mouse button (id 0), or a game key. Exists for at least one frame.
class Touch final : public Object
{
public:
    Touch(int id, Vec2 pixel);
    const int id;
    static constexpr int mouse = 0, firstKey = 1000; // ids
    bool isKey() const { return id >= firstKey; }

    Vec2 pixel() const { return pixel_; }                      // from the bottom left
    Vec2 pixelsMoved() const { return pixel_ - pixelBefore_; } // since the last frame
    Vec2 world() const;                                        // position in the user interface
    Vec2 unitsDragged() const { return unitsDragged_; }        // movement of the drag event being delivered
    float seconds() const;                                     // since the touch began

    /// Object that the touch has pressed. Null if the touch goes to the 3D world behind the windows, or if the object has been
    /// destroyed.
    const Ref<GameObject>& pressed() const { return pressed_; }
    /// Returns the object under the touch now. Null if there is none, or if a mouse click on an object went to the 3D world
    /// instead: see TouchInput::givesWayToWorld.
    Ref<GameObject> object() const { return isForWorld_ ? nullptr : objectAt(pixel_); }

    /// Distance, in units of the user interface, up to which a touch counts as unmoved.
    static constexpr float moveThreshold = 12;

    /// Prevents the click event at the end of the touch.
    void cancelClick() { clicks_ = false; }
    bool clicks() const { return clicks_; }
    /// Cancels the pending clicks on `row` and its descendants, for example after a list item has received other data.
    static void forget(const Ref<GameObject>& row);

    /// The touch whose event is being delivered; null otherwise.
    static Ref<Touch> current();
    /// All current touches, oldest first.
    static std::vector<Ref<Touch>> all();
    static Ref<Touch> find(int id);

    /// Whether the player is using a touch screen rather than mouse or keyboard, judging by recent presses.
    static bool isByFinger() { return isByFinger_; }

    /// Last position of a touch by a finger or the left mouse button, also after its release.
    static Vec2 lastPixel();
    static Vec2 lastWorld();
    static Ref<GameObject> objectAt(Vec2 pixel);

    // ---- Mouse input for the 3D world in this frame
    /// Returns the mouse movement in this frame with which the player turns the camera: x to the right, y up.
    static Vec2 turned() { return turned_; }
    /// Returns the steps of the mouse wheel in this frame that are meant for the 3D world. Positive: forwards.
    static float wheeled() { return wheeled_; }

    // ---- Keyboard focus. Keys and text go to the selected object: the one that was pressed last, or select()ed.
    static const Ref<GameObject>& selected();
    static void select(const Ref<GameObject>& object);
    /// Whether the key with the SDL key code `key` was released in this frame, regardless of the input focus.
    static bool keyReleased(int key);
    /// Whether a key press or release was delivered in this frame. Repetitions of a held key do not count.
    static bool hasKeyMoved();
    static bool isShiftHeld() { return isShiftHeld_; }
    static bool isControlHeld() { return isControlHeld_; }

    // ---- Game keys, while no text field has input focus. Identified by SDL scancode, so that their positions are independent
    // of the keyboard layout.
    /// Whether the key with the SDL scancode `place` is held. Ignores keys that were pressed to enter text or as part of a
    /// shortcut.
    static bool isHeld(int place);
    /// Game keys pressed in this frame, as SDL scancodes.
    static const std::vector<int>& placesPressed() { return placesPressed_; }

private:
    friend struct Touches; // in TouchInput.cpp: updates touches and sends their events
    static Vec2 turned_;
    static float wheeled_;
    static bool isShiftHeld_, isControlHeld_, isByFinger_;
    static std::vector<std::unique_ptr<Touch>> all_;
    static Vec2 lastPixel_;
    static std::vector<int> keysReleased_, placesPressed_, placesHeld_;
    static uint64_t keyFrame_; // frame of the last key event

    Vec2 pixel_, pixelBefore_; // in this frame and in the last one
    Vec2 start_, told_;        // at the start of the touch, and at the last drag event
    Vec2 unitsDragged_;
    double since_;
    uint64_t frame_;
    Ref<GameObject> pressed_;
    bool isForWorld_ = false; // goes to the world, even if widgets are in front
    bool clicks_ = true, moved_ = false, drags_ = false, longPressTold_ = false;
};
