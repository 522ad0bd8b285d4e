#pragma once

// Everything that is called later: packet listeners, timed calls, web replies, loads, tweens, message boxes,
// widget events.
//
//     Callback<void(int)>(this, &InterMail::OnReply)           a member function
//     Callback<void(int)>(this, [this](int code) { … })        a closure that belongs to this
//     Callback<void(int)>([](int code) { … })                  a closure of nobody
//
// It has a weak owner: once that is gone, calling it does nothing and returns the neutral value. And it has an
// identity, by which listeners are found again: the object and the member function, or, for a closure, the
// Callback that was made of it and its copies.

#include "engine/Guard.h"
#include "engine/Ref.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

template <class Signature> class Callback;

template <class R, class... Args> class Callback<R(Args...)>
{
    // Shared as a Call: a shared pointer to each closure's own class is four times as much to compile.
    struct Call
    {
        virtual ~Call() = default;
        virtual R operator()(Args... args) = 0;
        virtual bool same(const Call& other) const { return this == &other; }
    };

    template <class F> struct ClosureCall final : Call
    {
        F function;
        explicit ClosureCall(F f) : function(std::move(f)) {}
        R operator()(Args... args) override { return function(std::forward<Args>(args)...); }
    };

    template <class T, class Member> struct MemberCall final : Call
    {
        T* object;
        Member member;
        MemberCall(T* o, Member m) : object(o), member(m) {}
        R operator()(Args... args) override { return (object->*member)(std::forward<Args>(args)...); }
        bool same(const Call& other) const override
        {
            if (typeid(other) != typeid(*this)) return false;
            const auto& call = static_cast<const MemberCall&>(other);
            return object == call.object && member == call.member;
        }
    };

public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class F>
        requires(!std::same_as<std::decay_t<F>, Callback> && std::is_invocable_r_v<R, F&, Args...>)
    Callback(F&& function) : call_(static_cast<Call*>(new ClosureCall<std::decay_t<F>>(std::forward<F>(function))))
    {
    }

    template <std::derived_from<Object> T, class F>
        requires std::is_invocable_r_v<R, F&, Args...>
    Callback(T* owner, F function)
        : call_(static_cast<Call*>(new ClosureCall<F>(std::move(function)))), owner_(owner), owned_(true)
    {
    }

    template <std::derived_from<Object> T, class Result, class Class, class... Params>
        requires std::derived_from<T, Class>
    Callback(T* owner, Result (Class::*member)(Params...))
        : call_(static_cast<Call*>(new MemberCall<Class, Result (Class::*)(Params...)>(owner, member))), owner_(owner),
          owned_(true)
    {
    }

    template <class T, class F> Callback(const Ref<T>& owner, F function) : Callback(owner.get(), std::move(function))
    {
    }

    /// There is something to call, and its owner still exists.
    explicit operator bool() const { return call_ && (!owned_ || owner_); }

    R operator()(Args... args) const
    {
        if (*this) {
            auto call = call_; // it may replace itself while it runs
            return (*call)(std::forward<Args>(args)...);
        }
        return R();
    }

    friend bool operator==(const Callback& a, const Callback& b)
    {
        return a.call_ == b.call_ || (a.call_ && b.call_ && a.owner_ == b.owner_ && a.call_->same(*b.call_));
    }
    friend bool operator==(const Callback& a, std::nullptr_t) { return !a; }

    const Ref<Object>& owner() const { return owner_; }

private:
    std::shared_ptr<Call> call_;
    Ref<Object> owner_;
    bool owned_ = false;
};

using Action = Callback<void()>;

/// Those who want to be told of something. Each is called at most once per event, through the boundary that
/// catches its failures; who is added while an event is told hears of the next one, who is removed hears no more.
template <class... Args> class Listeners
{
public:
    using Listener = Callback<void(Args...)>;

    void add(Listener listener)
    {
        if (listener && std::find(list_.begin(), list_.end(), listener) == list_.end())
            list_.push_back(std::move(listener));
    }
    template <class Owner, class F> void add(Owner&& owner, F function)
    {
        add(Listener(std::forward<Owner>(owner), std::move(function)));
    }
    void remove(const Listener& listener) { std::erase(list_, listener); }
    void clear() { list_.clear(); }
    bool empty() const
    {
        return std::none_of(list_.begin(), list_.end(), [](auto& l) { return bool(l); });
    }

    void operator()(Args... args)
    {
        std::erase_if(list_, [](const Listener& listener) { return !listener; });
        const auto listeners = list_;
        for (const Listener& listener : listeners)
            if (std::find(list_.begin(), list_.end(), listener) != list_.end())
                Guard("a listener", [&] { listener(args...); });
    }

private:
    std::vector<Listener> list_;
};
