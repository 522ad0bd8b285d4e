#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

#include <functional>

/// The game loop. One frame, in this order:
///
///  1. functions passed to post(); input
///  2. collisions, with their trigger hooks
///  3. start of new components; updates by priority
///  4. coroutines and timers that are due; animation
///  5. start of new components; after-updates by priority
///  6. layout
///  7. rendering
///  8. end-of-frame coroutines; destroyed objects are freed; new scenes are built
class Frame
{
public:
    static void run();
    /// Limits the frame rate to App::frameRate(), or to 60 if that is 0: sleeps until the next frame is due. Returns
    /// immediately while time is simulated.
    static void waitForNext();

    /// Phases of a frame in which other modules do their work. join() adds an action to a phase.
    enum class Phase { Input, Collisions, Animation, Layout, Drawing, Count };
    static void join(Phase phase, Action action);

    /// Runs the function on the main thread, at the start of a frame. Can be called on any thread.
    static void post(std::function<void()> function);

    /// Sets whether the window has input focus. A change calls the focusChanged() hooks.
    static void setFocus(bool focus);

    /// Ends the program: the current run(), or else the next one, is the last and calls the quitting() hooks.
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
