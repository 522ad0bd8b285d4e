#pragma once

// Callbacks for deferred calls: packet listeners, timers, HTTP replies, loads, tweens, message boxes, widget events.
//
//     Callback<void(int)>(this, &InterMail::OnReply)           a member function
//     Callback<void(int)>(this, [this](int code) { … })        a closure that belongs to this
//     Callback<void(int)>([](int code) { … })                  a closure without an owner
//
// A callback has a weak owner: once the owner is destroyed, a call does nothing and returns the neutral value. It also has an
// identity, by which a listener can be removed: object and member function, or, for a closure, the Callback made of it and its
// copies.

#include "engine/Guard.h"
#include "engine/Ref.h"

#include <array>
#include <bit>
#include <concepts>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

/// The part of a callback that does not depend on its signature.
class AnyCallback
{
public:
    AnyCallback();
    AnyCallback(const AnyCallback& other);
    AnyCallback(AnyCallback&& other) noexcept;
    AnyCallback& operator=(const AnyCallback& other);
    AnyCallback& operator=(AnyCallback&& other) noexcept;
    ~AnyCallback();

    /// Whether there is a function to call, and its owner, if any, still exists.
    explicit operator bool() const;
    const Ref<Object>& owner() const { return owner_; }
    bool same(const AnyCallback& other) const;

protected:
    /// Type-erased function: a member function with its object, or a closure. Type erasure saves compile time.
    struct Call
    {
        void (*function)();                       // R(const Call&, Args...) of the Callback's signature
        void* object;                             // the member function's object, or the closure
        std::array<void*, 2> member{};            // pointer to the member function
        void (*destroy)(void* closure) = nullptr; // destroys the closure; null for a member function
    };

    explicit AnyCallback(const Call& call);
    AnyCallback(const Call& call, Object* owner);

    std::shared_ptr<const Call> call_;

private:
    Ref<Object> owner_;
    bool owned_ = false;
};

template <class Signature> class Callback;

template <class R, class... Args> class Callback<R(Args...)> : public AnyCallback
{
    template <class F> static R callClosure(const Call& call, Args... args)
    {
        return (*static_cast<F*>(call.object))(std::forward<Args>(args)...);
    }
    template <class F> static Call closure(F function)
    {
        return {reinterpret_cast<void (*)()>(&callClosure<F>), new F(std::move(function)), {}, [](void* closure) {
                    delete static_cast<F*>(closure);
                }};
    }

    template <class T, class Member> static R callMember(const Call& call, Args... args)
    {
        return (static_cast<T*>(call.object)->*std::bit_cast<Member>(call.member))(std::forward<Args>(args)...);
    }
    template <class T, class Member> static Call memberCall(T* object, Member member)
    {
        return {reinterpret_cast<void (*)()>(&callMember<T, Member>), object,
                std::bit_cast<std::array<void*, 2>>(member)};
    }

public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class F>
        requires(!std::same_as<std::decay_t<F>, Callback> && std::is_invocable_r_v<R, F&, Args...>)
    Callback(F&& function) : AnyCallback(closure<std::decay_t<F>>(std::forward<F>(function)))
    {
    }

    template <std::derived_from<Object> T, class F>
        requires std::is_invocable_r_v<R, F&, Args...>
    Callback(T* owner, F function) : AnyCallback(closure<F>(std::move(function)), owner)
    {
    }

    template <std::derived_from<Object> T, class Result, class Class, class... Params>
        requires std::derived_from<T, Class>
    Callback(T* owner, Result (Class::*member)(Params...)) : AnyCallback(memberCall<Class>(owner, member), owner)
    {
    }

    template <class T, class F> Callback(const Ref<T>& owner, F function) : Callback(owner.get(), std::move(function))
    {
    }

    R operator()(Args... args) const
    {
        if (*this) {
            auto call = call_; // keeps the function alive if it replaces this callback
            return reinterpret_cast<R (*)(const Call&, Args...)>(call->function)(*call, std::forward<Args>(args)...);
        }
        return R();
    }

    friend bool operator==(const Callback& a, const Callback& b) { return a.same(b); }
    friend bool operator==(const Callback& a, std::nullptr_t) { return !a; }

    /// Converts a callback that was created with this signature.
    static Callback of(const AnyCallback& same)
    {
        Callback callback;
        static_cast<AnyCallback&>(callback) = same;
        return callback;
    }
};

using Action = Callback<void()>;

/// A list of callbacks without duplicates.
class ListenerList
{
public:
    void clear() { list_.clear(); }
    bool empty() const;

protected:
    void add(AnyCallback listener);
    void remove(const AnyCallback& listener);
    bool has(const AnyCallback& listener) const;
    /// Returns the listeners, except those whose owner has been destroyed.
    std::vector<AnyCallback> all();

private:
    std::vector<AnyCallback> list_;
};

/// Event listeners. Each is called at most once per event, through Guard(). A listener that is added during an event is
/// called from the next event on; a removed one is not called again.
template <class... Args> class Listeners : public ListenerList
{
public:
    using Listener = Callback<void(Args...)>;

    void add(Listener listener) { ListenerList::add(std::move(listener)); }
    template <class Owner, class F> void add(Owner&& owner, F function)
    {
        add(Listener(std::forward<Owner>(owner), std::move(function)));
    }
    void remove(const Listener& listener) { ListenerList::remove(listener); }

    void operator()(Args... args)
    {
        for (const AnyCallback& listener : all())
            if (has(listener)) Guard("a listener", [&] { Listener::of(listener)(args...); });
    }
};
