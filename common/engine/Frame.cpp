/*
 * Runs the game frame by frame: each run() starts waiting components, updates the running ones by
 * priority, lets other modules act in their phases and finally frees what was destroyed.
 * Components and objects enter through addRunning() and toDestroy(), which merely add to lists in
 * one shared state that run() works through at fixed points. Hooks may change these lists during a
 * loop over them, so the loops use indexes, copies or swapped-out lists. The shared state has no
 * lock; other threads must go through post().
 */
#include "engine/Frame.h"

#include "engine/App.h"
#include "engine/Enum.h"
#include "engine/Guard.h"
#include "engine/Scene.h"
#include "engine/Task.h"
#include "engine/Time.h"
#include "engine/Timed.h"

#include <chrono>
#include <mutex>
#include <thread>

namespace
{
/// The active components of one priority. A removed component leaves a null entry, which update() erases after its loop over
/// the list.
struct RunningList
{
    std::vector<Component*> components;
    bool gaps = false;
};

/// Global state of the game loop. Constant-initialized, because static initialisers in other files add to it before main().
struct State
{
    std::array<RunningList, +Priority::Count> running;
    std::vector<Ref<Component>> fresh; // started() is due
    std::vector<Ref<GameObject>> deadObjects;
    std::vector<Ref<Component>> deadComponents;
    std::array<std::vector<Action>, +Frame::Phase::Count> phases;
    bool focus = true;
    bool quit = false;
};
constinit State state;

constinit std::mutex postMutex;
constinit std::vector<std::function<void()>> posted;

void runPosted()
{
    // Takes the functions out and releases the lock before calling them: a function may itself
    // call post(), and what it posts runs in the next frame.
    std::vector<std::function<void()>> now;
    {
        std::lock_guard lock(postMutex);
        now.swap(posted);
    }
    for (auto& function : now) Guard("a finished background task", function);
}

void runPhase(Frame::Phase phase)
{
    auto& actions = state.phases[+phase];
    for (size_t i = 0; i < actions.size(); ++i) {
        // A copy, because the action may join() this phase and so reallocate the vector. The index
        // loop then also reaches the added action.
        const Action action = actions[i];
        Guard("a phase of the frame", [&] { action(); });
    }
}

template <class Hook> void tellAll(const char* what, Hook hook)
{
    for (const auto& scene : Scenes::all())
        for (const auto& root : scene->roots())
            for (const auto& component : root->getAllBelow<Component>())
                if (component) Guard(what, [&] { hook(*component); });
}
} // namespace

void Frame::run()
{
    Time::beginFrame();
    runPosted();
    runPhase(Phase::Input);
    runPhase(Phase::Collisions);

    startNew();
    update([](Component& component) { component.updated(); });

    Tasks::resumeDue();
    runTimedCalls();
    runPhase(Phase::Animation);

    // Also starts components added by updates, coroutines, timers or animation, so that started()
    // precedes their first afterUpdated().
    startNew();
    update([](Component& component) { component.afterUpdated(); });

    runPhase(Phase::Layout);
    runPhase(Phase::Drawing);

    Tasks::resumeEndOfFrame();
    removeDestroyed();
    Scenes::replaceAndBuild();

    if (state.quit) {
        tellAll("quitting", [](Component& component) { component.quitting(); });
        Scenes::destroyAll();
    }
}

void Frame::waitForNext()
{
    if (Time::isSimulated()) return;
    constexpr int usualFrameRate = 60;
    const int frameRate = App::frameRate() > 0 ? App::frameRate() : usualFrameRate;
    using std::chrono::steady_clock;
    static steady_clock::time_point next;
    // Counts from the previous due time, so that oversleeping does not add up, or from now if the
    // new due time has passed, so that no burst of short frames follows a slow one. At 60 frames
    // per second the step is 16666 µs: after a due time of 0, a call at 10 ms sleeps until 16.666
    // ms, while a call at 40 ms does not wait.
    next = std::max(next + std::chrono::microseconds(1'000'000 / frameRate), steady_clock::now());
    std::this_thread::sleep_until(next);
}

void Frame::join(Phase phase, Action action) { state.phases[+phase].push_back(std::move(action)); }

void Frame::post(std::function<void()> function)
{
    std::lock_guard lock(postMutex);
    posted.push_back(std::move(function));
}

void Frame::setFocus(bool focus)
{
    if (std::exchange(state.focus, focus) != focus)
        tellAll("focusChanged", [&](Component& component) { component.focusChanged(focus); });
}

void Frame::quit() { state.quit = true; }
bool Frame::hasQuit() { return state.quit; }

// ---- Starting and updating

void Frame::addRunning(Component& component)
{
    if (!component.started_) state.fresh.emplace_back(&component);
    auto& components = state.running[+component.priority()].components;
    component.place_ = components.size();
    components.push_back(&component);
}

void Frame::removeRunning(Component& component)
{
    RunningList& list = state.running[+component.priority()];
    // Keeps the other entries where they are: update() may be looping over this list, and their
    // place_ must stay right.
    list.components[component.place_] = nullptr;
    list.gaps = true;
}

void Frame::startNew()
{
    for (size_t i = 0; i < state.fresh.size(); ++i) { // started() may add more
        const Ref<Component> component = state.fresh[i];
        // Skips a component that is gone, switched off again or queued twice. If it was switched
        // off before its start, addRunning() queues it again later.
        if (!component || !component->running_ || component->started_) continue;
        component->started_ = true;
        Guard("started", [&] { component->started(); });
    }
    state.fresh.clear();
}

template <class Hook> void Frame::update(Hook hook)
{
    for (RunningList& list : state.running) {
        // The count is taken before the loop, so components added by a hook wait for the next
        // pass.
        for (size_t i = 0, n = list.components.size(); i < n; ++i)
            if (Component* component = list.components[i]; component && component->started_)
                Guard("an update", [&] { hook(*component); });

        if (!std::exchange(list.gaps, false)) continue;
        std::erase(list.components, nullptr);
        // If [A, null, C] has become [A, C], the place_ of C drops from 2 to 1, where
        // removeRunning() will look for it.
        for (size_t i = 0; i < list.components.size(); ++i) list.components[i]->place_ = i;
    }
}

// ---- Destroying

void Frame::toDestroy(GameObject& object) { state.deadObjects.emplace_back(&object); }
void Frame::toDestroy(Component& component) { state.deadComponents.emplace_back(&component); }

void Frame::removeDestroyed()
{
    // A destroyed() hook may destroy more, which then gets a round of its own.
    while (!state.deadObjects.empty() || !state.deadComponents.empty()) {
        const auto objects = std::exchange(state.deadObjects, {});
        const auto components = std::exchange(state.deadComponents, {});
        std::vector<std::unique_ptr<GameObject>> freedObjects;
        std::vector<std::unique_ptr<Component>> freedComponents;

        // Components go before objects, because detaching one needs its object, which may be in
        // the same round.
        for (const auto& ref : components) {
            Component* const component = ref.get();
            if (!component) continue;
            component->die();
            component->endLife();
            freedComponents.push_back(component->object_->detach(*component));
        }
        for (const auto& ref : objects) {
            GameObject* const object = ref.get();
            if (!object) continue; // already destroyed with an ancestor
            object->die();
            object->endLives();
            freedObjects.push_back(object->detach());
        }
        Tasks::dropDead(); // before the objects that their variables refer to are freed
    }
}
