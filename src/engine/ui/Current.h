#pragma once

#include "engine/Ref.h"

#include <utility>

/// Scope guard that makes the sender of an event, such as a control or a touch, available during the event. get() returns the
/// sender, or null if there is none:
///
///     Current<Toggle> current(this);
///     onChange();
template <class T> class Current
{
public:
    explicit Current(Ref<T> now) : before_(std::exchange(now_, std::move(now))) {}
    ~Current() { now_ = std::move(before_); }
    Current(const Current&) = delete;
    Current& operator=(const Current&) = delete;

    static const Ref<T>& get() { return now_; }

private:
    Ref<T> before_;
    static inline constinit Ref<T> now_;
};
