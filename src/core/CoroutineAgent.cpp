/*
 * Runs tasks on one shared host component, which is found in the scene or else made on an object
 * that outlives scene changes. The functions here that return a Task leave starting it to the
 * caller.
 */
#include "core/CoroutineAgent.h"

#include "engine/Scene.h"

Ref<CoroutineAgent::CoroutineHost> CoroutineAgent::CoroutineHolder()
{
    if (!_coroutineHolder) _coroutineHolder = Scenes::findComponent<CoroutineHost>();
    if (!_coroutineHolder) {
        const auto object = GameObject::create("Singletons of Coroutine");
        _coroutineHolder = object->add<CoroutineHost>();
        object->keepAcrossScenes();
    }
    return _coroutineHolder;
}

Task CoroutineAgent::Chain(std::vector<Task> actions)
{
    for (Task& action : actions) {
        // Started only when the one before has ended; `actions` is held by value, so it lives
        // until then.
        TaskHandle running = StartCoroutine(std::move(action));
        co_await running;
    }
}

Task CoroutineAgent::DelaySeconds(Action action, float delay)
{
    co_await Seconds(delay);
    action();
}

Task CoroutineAgent::OnNextFrame(Action action)
{
    co_await NextFrame();
    action();
}

Task CoroutineAgent::WaitForSeconds(float time) { co_await Seconds(time); }

Task CoroutineAgent::Do(Action action)
{
    action();
    co_await NextFrame();
}

Task CoroutineAgent::OnDoEndOfFrame(Action action)
{
    co_await EndOfFrame();
    action();
}
