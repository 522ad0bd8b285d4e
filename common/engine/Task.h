#pragma once

// Coroutines on the main thread, which wait without blocking the frame.
//
//     Task InterMail::Load()
//     {
//         btnReceive->setEnabled(false);
//         co_await Seconds(0.5f);
//         co_await Until([this] { return arrived; });
//         btnReceive->setEnabled(true);
//     }
//     startTask(Load());                          // on a component
//     startTask([this]() -> Task { … });          // the closure lives as long as the task
//
// A task runs immediately up to its first wait. It has a host, the component that runs it, and an owner, the object whose
// member function it is. It ends when either is destroyed, or when the host's object is deactivated. An exception ends it and
// is logged; a task that awaits another gets its exception.
//
// Write `co_await` as a statement of its own, with arguments created in the line above: g++ 12 destroys temporaries of such a
// statement twice. Until therefore only takes closures that capture [&] or [this].

#include "engine/Ref.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

class Component;

namespace task_detail
{
enum class Wait { Frame, Seconds, RealSeconds, EndOfFrame, Condition, Task };

struct Run;

struct Promise
{
    Promise* parent = nullptr; // routine that awaits this one
    Ref<Object> owner;
    bool owned = false;
    std::exception_ptr failure;
    Run* run = nullptr;

    std::coroutine_handle<Promise> handle() { return std::coroutine_handle<Promise>::from_promise(*this); }
};

/// Whether T is an incomplete type. The closure type of a lambda coroutine is incomplete while the coroutine is compiled.
template <class T>
concept Closure = !requires { sizeof(T); };

template <class T> constexpr bool isObject()
{
    if constexpr (!Closure<T>) return std::derived_from<T, Object>;
    return false;
}

/// Sets what a suspended task waits for: the next frame, a time, a condition or another event.
void wait(Run& run, Wait wait, double seconds = 0, bool (*condition)(void*) = nullptr, void* closure = nullptr);
/// Runs `routine` next, as part of the caller's task.
void call(Promise& routine, Promise& caller);
} // namespace task_detail

/// Coroutine that stays suspended until startTask() or another coroutine runs it.
class [[nodiscard]] Task
{
public:
    struct promise_type : task_detail::Promise
    {
        promise_type() = default;
        /// Constructor for coroutines with parameters, including the implicit `*this` of member functions. If the first
        /// parameter is an Object, that object becomes the owner of the task.
        template <class First, class... Rest> explicit promise_type(First& first, Rest&...)
        {
            using Class = std::remove_cvref_t<First>;
            if constexpr (task_detail::isObject<Class>()) {
                owner = const_cast<Class*>(&first);
                owned = true;
            }
        }

        Task get_return_object() { return Task(this); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Task() = default;
    Task(Task&& other) noexcept : promise_(std::exchange(other.promise_, nullptr)) {}
    Task& operator=(Task&& other) noexcept
    {
        std::swap(promise_, other.promise_);
        return *this;
    }
    ~Task()
    {
        if (promise_) promise_->handle().destroy();
    }

    // co_await on a routine runs it as part of this task.
    bool await_ready() const { return !promise_ || promise_->handle().done(); }
    void await_suspend(std::coroutine_handle<promise_type> waiting) { task_detail::call(*promise_, waiting.promise()); }
    void await_resume() const
    {
        if (promise_ && promise_->failure) std::rethrow_exception(promise_->failure);
    }

private:
    friend struct task_detail::Run;
    explicit Task(promise_type* promise) : promise_(promise) {}
    task_detail::Promise* promise_ = nullptr;
};

/// Handle of a started task, to stop it or to wait for its end.
class TaskHandle
{
public:
    TaskHandle() = default;
    bool running() const;
    void stop();
    explicit operator bool() const { return running(); }
    friend bool operator==(const TaskHandle&, const TaskHandle&) = default;

    bool await_ready() const { return !running(); }
    void await_suspend(std::coroutine_handle<Task::promise_type> waiting);
    void await_resume() const {}

private:
    friend class Tasks;
    explicit TaskHandle(std::shared_ptr<task_detail::Run> run) : run_(std::move(run)) {}
    std::shared_ptr<task_detail::Run> run_;
};

/// Scheduler of the started tasks.
class Tasks
{
public:
    /// Starts a task on `host`. If the object of `host` is inactive, only logs a warning. `keep`: an object that must live as
    /// long as the task, such as the closure of its routine.
    static TaskHandle start(Component& host, Task task, std::shared_ptr<void> keep = nullptr);
    static void stopAll(const Component& host);
    static void resumeDue();        // once a frame
    static void resumeEndOfFrame(); // after drawing
    static void dropDead();         // tasks whose host or owner is destroyed
};

template <class Routine> TaskHandle runTask(Component& host, Routine&& routine)
{
    if constexpr (std::same_as<std::decay_t<Routine>, Task>) {
        return Tasks::start(host, std::move(routine));
    } else {
        // Stored as void, which compiles faster than a shared pointer to each closure class.
        using Closure = std::decay_t<Routine>;
        auto* closure = new Closure(std::forward<Routine>(routine));
        std::shared_ptr<void> keep(
            static_cast<void*>(closure), +[](void* c) { delete static_cast<Closure*>(c); });
        Task task = (*closure)();
        return Tasks::start(host, std::move(task), std::move(keep));
    }
}

// ---- Awaitables

namespace task_detail
{
struct Waiter
{
    Wait wait;
    double seconds = 0;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Task::promise_type> waiting) const
    {
        task_detail::wait(*waiting.promise().run, wait, seconds);
    }
    void await_resume() const {}
};

template <class F> struct ConditionWaiter
{
    F condition;
    bool await_ready() { return condition(); }
    void await_suspend(std::coroutine_handle<Task::promise_type> waiting)
    {
        auto ask = [](void* closure) -> bool { return (*static_cast<F*>(closure))(); };
        task_detail::wait(*waiting.promise().run, Wait::Condition, 0, ask, &condition);
    }
    void await_resume() const {}
};
} // namespace task_detail

/// Waits until the next frame.
inline auto NextFrame() { return task_detail::Waiter{task_detail::Wait::Frame}; }
/// Waits for `seconds` of game time, but at least until the next frame. Game time stops while the game is paused.
inline auto Seconds(float seconds) { return task_detail::Waiter{task_detail::Wait::Seconds, seconds}; }
inline auto RealSeconds(float seconds) { return task_detail::Waiter{task_detail::Wait::RealSeconds, seconds}; }
/// Waits until the end of a frame, after drawing.
inline auto EndOfFrame() { return task_detail::Waiter{task_detail::Wait::EndOfFrame}; }
/// Waits until `condition` is true. Checks it at once, and then once per frame.
template <class F> auto Until(F condition)
{
    static_assert(std::is_trivially_destructible_v<F>, "capture [&] or [this]: see above");
    return task_detail::ConditionWaiter<F>{condition};
}

// ---- A task outlives the call that created it: parameters are passed by value.

template <class... Args> struct std::coroutine_traits<Task, Args...>
{
    template <class First, class... Rest> static constexpr bool byValue()
    {
        using Class = std::remove_cvref_t<First>;
        constexpr bool itself = task_detail::Closure<Class> || task_detail::isObject<Class>();
        return (!std::is_reference_v<First> || itself) && (!std::is_reference_v<Rest> && ...);
    }
    static constexpr bool safe()
    {
        if constexpr (sizeof...(Args) > 0) return byValue<Args...>();
        return true;
    }
    static_assert(safe(), "a task takes its parameters by value, and only an Object can have tasks as members");
    using promise_type = Task::promise_type;
};
