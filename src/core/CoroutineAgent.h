#pragma once

// Coroutine helper for code without a component that lives long enough to run tasks:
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
    /// Component that runs the tasks of the CoroutineAgent.
    class CoroutineHost : public Component
    {
    };

    /// Returns the host, which is created lazily on an object that persists across scenes.
    static Ref<CoroutineHost> CoroutineHolder();
    template <class Routine> static TaskHandle StartCoroutine(Routine&& routine)
    {
        return CoroutineHolder()->startTask(std::forward<Routine>(routine));
    }
    static void StopCoroutine(TaskHandle coroutine) { coroutine.stop(); }
    static void StopAllCoroutines() { CoroutineHolder()->stopTasks(); }

    // ---- Tasks that are not started yet
    /// Runs tasks one after the other, even if one fails.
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
    /// Returns a task that runs `action`, then waits for the next frame.
    static Task Do(Action action);
    static Task OnDoEndOfFrame(Action action = {});
    /// Waits until the connection to the game server has ended.
    static Task WaitForDiconnect();

    // ---- Tasks that are started immediately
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
