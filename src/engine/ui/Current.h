#pragma once

#include "engine/Ref.h"

#include <utility>

/// The control, tween or touch whose event is being delivered; null otherwise. The sender sets it in a scope:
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
