/*
 * Keeps the started coroutines in a list and resumes them from the frame loop. Tasks::start() runs
 * a new one up to its first wait; an awaitable notes in the Run what it waits for, and resumeDue()
 * or resumeEndOfFrame() checks this later. A routine that awaits another puts it on top of the
 * Run's stack by call(). Ended runs are only marked at first, and dropEnded() removes them after
 * the loops.
 */
#include "engine/Task.h"

#include "engine/GameObject.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/StackTrace.h"
#include "engine/Time.h"
#include "engine/UserActivation.h"

#include <algorithm>
#include <vector>

namespace task_detail
{
/// A started task: a stack of nested coroutines, of which the innermost runs or waits.
struct Run : std::enable_shared_from_this<Run>
{
    // The order of the members matters: `object` is set before `switchedOff` asks it, and
    // `routine` takes the task over before `top` reads its promise.
    Run(Component& component, Task task, std::shared_ptr<void> closure)
        : host(&component), object(component.object()), switchedOff(object->timesSwitchedOff()),
          keep(std::move(closure)), routine(std::move(task)), top(routine.promise_)
    {
        if (top) top->run = this;
    }

    bool alive() const
    {
        // Compares a counter instead of the present state, so a task also ends if its object was
        // switched off and on again between two checks.
        if (!host || !object || object->timesSwitchedOff() != switchedOff) return false;
        for (const Promise* at = top; at; at = at->parent)
            if (at->owned && !at->owner) return false;
        return true;
    }

    bool due() const
    {
        switch (wait) {
        // The frame comparison makes even a wait of 0 seconds last until a later frame.
        case Wait::Frame: return frame < Time::frame();
        case Wait::Seconds: return frame < Time::frame() && until <= Time::game();
        case Wait::RealSeconds: return frame < Time::frame() && until <= Time::real();
        case Wait::Condition: return condition(closure);
        // These two are resumed from elsewhere: by resumeEndOfFrame(), and by finish() of the
        // awaited task.
        case Wait::EndOfFrame:
        case Wait::Task: return false;
        }
        return false;
    }

    void resume()
    {
        // Keeps this Run alive if the list drops it while its code runs.
        auto self = shared_from_this();
        const UserActivation activation(Time::real() < askedUntil);
        running = true;
        waiting = false;
        // A routine that returns here has set `waiting`, has put another on top, or is done. If A
        // awaits B, call() makes B the top and the loop runs it; once B is done, A is the top
        // again and gets B's exception in await_resume().
        while (top && !waiting && !ended) {
            Promise* const now = top;
            now->handle().resume();
            if (!now->handle().done()) continue;
            top = now->parent;
            // Only the outermost failure is reported here, as there is no parent left to receive
            // it.
            if (!top && now->failure)
                Guard(("a task of " + typeName(*host.get())).c_str(), [&] { std::rethrow_exception(now->failure); });
        }
        running = false;
        if (!top) ended = true;
        if (ended) finish(true);
    }

    /// Ends the task. With `atOnce`, immediately resumes the tasks that wait for it.
    void finish(bool atOnce)
    {
        ended = true;
        if (running) return; // the task stops itself: resume() calls this function again
        top = nullptr;
        auto waiters = std::move(waitingForThis);
        {
            // Empties `routine` before the variables are destroyed, as their destructors may come
            // back to this Run. The closure in `keep` is released afterwards, because the
            // coroutine may still use its captures until then.
            Task last = std::move(routine); // destroys its variables
        }
        keep.reset();
        for (const auto& waiter : waiters) {
            // Frame 0 lies in the past, so a waiter that is not resumed here is due at the next
            // resumeDue().
            waiter->wait = Wait::Frame;
            waiter->frame = 0;
            if (atOnce && !waiter->ended && waiter->alive()) waiter->resume();
        }
    }

    Ref<Component> host;
    Ref<GameObject> object;
    uint32_t switchedOff;
    std::shared_ptr<void> keep; // closure of the routine
    Task routine;
    Promise* top;

    // A task that the player's input has started counts as user activation for one second.
    const double askedUntil = UserActivation::now() ? Time::real() + 1 : 0;

    bool running = false;
    bool waiting = false;
    bool ended = false;
    std::vector<std::shared_ptr<Run>> waitingForThis;

    // Condition of the current wait.
    Wait wait = Wait::Frame;
    double until = 0;
    uint64_t frame = 0; // when the wait began
    bool (*condition)(void*) = nullptr;
    void* closure = nullptr;
};

void wait(Run& run, Wait wait, double seconds, bool (*condition)(void*), void* closure)
{
    run.waiting = true;
    run.wait = wait;
    run.until = seconds + (wait == Wait::RealSeconds ? Time::real() : Time::game());
    run.frame = Time::frame();
    run.condition = condition;
    run.closure = closure;
}

void call(Promise& routine, Promise& caller)
{
    routine.parent = &caller;
    routine.run = caller.run;
    // Only changes the top. The loop in resume() then starts the routine, so nested calls do not
    // pile up on the native stack.
    caller.run->top = &routine;
}
} // namespace task_detail

using task_detail::Run;
using task_detail::Wait;

namespace
{
// New tasks are appended; a loop stops at the length that the list had at its start.
std::vector<std::shared_ptr<Run>> tasks;

void dropEnded()
{
    std::erase_if(tasks, [](const auto& run) { return run->ended; });
}
} // namespace

bool TaskHandle::running() const { return run_ && !run_->ended && run_->alive(); }

void TaskHandle::stop()
{
    if (run_ && !run_->ended) run_->finish(false);
}

void TaskHandle::await_suspend(std::coroutine_handle<Task::promise_type> waiting)
{
    Run& run = *waiting.promise().run;
    task_detail::wait(run, Wait::Task);
    run_->waitingForThis.push_back(run.shared_from_this());
}

TaskHandle Tasks::start(Component& host, Task task, std::shared_ptr<void> keep)
{
    if (!host.object()->isActive()) {
        Log::warning("Task not started on " + typeName(host) + ", because its object is inactive.");
        return {};
    }
    auto run = std::make_shared<Run>(host, std::move(task), std::move(keep));
    // Listed before its first run, so that stopAll() can already find it during that run.
    tasks.push_back(run);
    run->resume();
    return TaskHandle(run);
}

void Tasks::stopAll(const Component& host)
{
    for (size_t i = 0; i < tasks.size(); ++i)
        if (auto run = tasks[i]; run->host.get() == &host && !run->ended) run->finish(false);
}

void Tasks::resumeDue()
{
    for (size_t i = 0, n = tasks.size(); i < n; ++i) {
        const auto run = tasks[i]; // a copy, because the list may grow meanwhile
        if (run->ended) continue;
        if (!run->alive()) {
            run->finish(false);
            continue;
        }
        bool due = false;
        // A condition that throws ends its task; `due` stays false then.
        if (!Guard("what a task waits for", [&] { due = run->due(); })) run->finish(false);
        if (due) run->resume();
    }
    dropEnded();
}

void Tasks::resumeEndOfFrame()
{
    for (size_t i = 0, n = tasks.size(); i < n; ++i) {
        const auto run = tasks[i];
        if (!run->ended && run->wait == Wait::EndOfFrame && run->alive()) run->resume();
    }
    dropDead();
}

void Tasks::dropDead()
{
    for (size_t i = 0; i < tasks.size(); ++i)
        if (const auto run = tasks[i]; !run->ended && !run->alive()) run->finish(false);
    dropEnded();
}
