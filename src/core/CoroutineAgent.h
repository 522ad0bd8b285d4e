#pragma once

// Waiting tasks for code that has no component of its own to run them on, or whose own may go away meanwhile:
//
//     CoroutineAgent::OnNextFrameRoutine({this, &CollectButton::SetTarget});
//     CoroutineAgent::DelaySecondsRoutine([] { … }, 0.5f);

#include "engine/Callback.h"
#include "engine/Component.h"

#include <concepts>
#include <vector>

class CoroutineAgent
{
public:
    /// Only runs tasks.
    class CoroutineHost : public Component
    {
    };

    /// On an object of its own, which outlives the scenes; made on first use.
    static Ref<CoroutineHost> CoroutineHolder();
    template <class Routine> static TaskHandle StartCoroutine(Routine&& routine)
    {
        return CoroutineHolder()->startTask(std::forward<Routine>(routine));
    }
    static void StopCoroutine(TaskHandle coroutine) { coroutine.stop(); }
    static void StopAllCoroutines() { CoroutineHolder()->stopTasks(); }

    // ---- Routines, not started yet
    /// One after the other. One that fails does not keep the next from its turn.
    static Task Chain(std::vector<Task> actions);
    template <std::same_as<Task>... Routines> static Task Chain(Routines... actions)
    {
        std::vector<Task> all;
        (all.push_back(std::move(actions)), ...);
        return Chain(std::move(all));
    }
    static Task DelaySeconds(Action action, float delay);
    static Task OnNextFrame(Action action);
    static Task WaitForSeconds(float time);
    /// Runs the action at once, and then takes a frame.
    static Task Do(Action action);
    static Task OnDoEndOfFrame(Action action = {});
    /// Until there is no connection to the game server.
    static Task WaitForDiconnect();

    // ---- The same, started
    template <class... Routines> static TaskHandle ChainRoutine(Routines&&... actions)
    {
        return StartCoroutine(Chain(std::forward<Routines>(actions)...));
    }
    static TaskHandle DelaySecondsRoutine(Action action, float delay)
    {
        return StartCoroutine(DelaySeconds(std::move(action), delay));
    }
    static TaskHandle OnNextFrameRoutine(Action action) { return StartCoroutine(OnNextFrame(std::move(action))); }
    static TaskHandle OnDoEndOfFrameRoutine(Action action = {})
    {
        return StartCoroutine(OnDoEndOfFrame(std::move(action)));
    }

private:
    inline static Ref<CoroutineHost> _coroutineHolder;
};
