#pragma once

#include "engine/GameObject.h"
#include "engine/Math.h"

/// A finger on the screen; the mouse is finger 0 while its left button is down, and a key of the game is one, too. It is
/// there for one frame at least.
class Touch final : public Object
{
public:
    Touch(int id, Vec2 pixel);
    const int id;
    static constexpr int mouse = 0, firstKey = 1000; // ids
    bool isKey() const { return id >= firstKey; }

    Vec2 pixel() const { return pixel_; }                      // from the bottom left
    Vec2 pixelsMoved() const { return pixel_ - pixelBefore_; } // since the last frame
    Vec2 world() const;                                        // on the interface
    Vec2 unitsDragged() const { return unitsDragged_; }        // of the drag that is being told
    float seconds() const;                                     // since it went down

    /// What it went down on, and what is under it now: none for the world behind the windows.
    const Ref<GameObject>& pressed() const { return pressed_; }
    Ref<GameObject> object() const { return isForWorld_ ? nullptr : objectAt(pixel_); }

    /// So many units a finger moves that means to lie still.
    static constexpr float moveThreshold = 12;

    /// It is not reported as a click when it goes up.
    void cancelClick() { clicks_ = false; }
    bool clicks() const { return clicks_; }
    /// A row shows somebody else from now on: what is being pressed on it was meant for the one before.
    static void forget(const Ref<GameObject>& row);

    /// The one whose event is being delivered.
    static Ref<Touch> current();
    /// All that are down, the first one first.
    static std::vector<Ref<Touch>> all();
    static Ref<Touch> find(int id);

    /// The player uses his fingers, and neither a mouse nor a keyboard: by what he has touched last.
    static bool isByFinger() { return isByFinger_; }

    /// Where a finger or the mouse was last, also after it has gone up. Keys do not count.
    static Vec2 lastPixel();
    static Vec2 lastWorld();
    static Ref<GameObject> objectAt(Vec2 pixel);

    // ---- What the mouse does to the world, in this frame
    /// How far it was moved, right and up, while the right button was held that went down there.
    static Vec2 turned() { return turned_; }
    /// Over it, in steps: ahead is positive.
    static float wheeled() { return wheeled_; }

    // ---- Keys. Keys and texts go to the object that was pressed last, or that was selected.
    static const Ref<GameObject>& selected();
    static void select(const Ref<GameObject>& object);
    /// Any key, whoever it was typed for, went up in this frame.
    static bool keyReleased(int key);
    /// One went down or up in this frame.
    static bool hasKeyMoved();
    static bool isShiftHeld() { return isShiftHeld_; }
    static bool isControlHeld() { return isControlHeld_; }

    // ---- Keys of who plays, and is in no text field. They are known by their place, SDL's scancode: so they lie under the
    // same fingers in every country.
    /// It went down so, and is held since.
    static bool isHeld(int place);
    /// Those that went down in this frame, in their order.
    static const std::vector<int>& placesPressed() { return placesPressed_; }

private:
    friend struct Touches; // in TouchInput.cpp: moves them and tells of it
    static Vec2 turned_;
    static float wheeled_;
    static bool isShiftHeld_, isControlHeld_, isByFinger_;
    static std::vector<std::unique_ptr<Touch>> all_;
    static Vec2 lastPixel_;
    static std::vector<int> keysReleased_, placesPressed_, placesHeld_;
    static uint64_t keyFrame_; // in which a key moved last

    Vec2 pixel_, pixelBefore_; // now, and in the last frame
    Vec2 start_, told_;        // where it went down, and where it was when a drag was told last
    Vec2 unitsDragged_;
    double since_;
    uint64_t frame_;
    Ref<GameObject> pressed_;
    bool isForWorld_ = false; // whatever lies before that
    bool clicks_ = true, moved_ = false, drags_ = false, longPressTold_ = false;
};
