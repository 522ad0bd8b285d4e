#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

#include <functional>

/// One frame of the game, in this order:
///
///  1. Input; what other threads have handed over
///  2. Collisions, with their trigger hooks
///  3. components start, and are updated by priority
///  4. waiting tasks and timed calls that are due; Animation
///  5. what is new starts; components are updated after the frame, by priority
///  6. Layout
///  7. Drawing
///  8. end-of-frame tasks; the destroyed go; new scenes are built
class Frame
{
public:
    static void run();
    /// Until the next frame is due: by App::frameRate(), or not at all when a test sets the pace.
    static void waitForNext();

    /// Parts of the engine take their place in the frame.
    enum class Phase { Input, Collisions, Animation, Layout, Drawing, Count };
    static void join(Phase phase, Action action);

    /// Any thread: runs the function on the main thread, at the start of a frame.
    static void post(std::function<void()> function);

    /// The player leaves the window, or comes back.
    static void setFocus(bool focus);

    /// The program ends after this frame: the quitting hooks run, and run() is not called again.
    static void quit();
    static bool hasQuit();

private:
    friend class Component;
    friend class GameObject;
    friend class Scenes;
    static void addRunning(Component& component);
    static void removeRunning(Component& component);
    static void toDestroy(GameObject& object);
    static void toDestroy(Component& component);
    static void removeDestroyed();
    static void startNew();
    template <class Hook> static void update(Hook hook);
};
