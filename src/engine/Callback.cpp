/*
 * Implements a callback that can depend on an owner, and a listener list without duplicates. The
 * list treats callbacks whose owner is gone as absent and drops them when all() is called.
 */
#include "engine/Callback.h"

#include <algorithm>

AnyCallback::AnyCallback() = default;
AnyCallback::AnyCallback(const AnyCallback& other) = default;
AnyCallback::AnyCallback(AnyCallback&& other) noexcept = default;
AnyCallback& AnyCallback::operator=(const AnyCallback& other) = default;
AnyCallback& AnyCallback::operator=(AnyCallback&& other) noexcept = default;
AnyCallback::~AnyCallback() = default;

AnyCallback::AnyCallback(Call* call) : call_(call) {}
AnyCallback::AnyCallback(Call* call, Object* owner) : call_(call), owner_(owner), owned_(true) {}

// owned_ tells a callback made without an owner, which stays callable, from one whose owner_ has
// become null.
AnyCallback::operator bool() const { return call_ && (!owned_ || owner_); }

bool AnyCallback::same(const AnyCallback& other) const
{
    return call_ == other.call_ || (call_ && other.call_ && owner_ == other.owner_ && call_->same(*other.call_));
}

bool ListenerList::empty() const
{
    return std::none_of(list_.begin(), list_.end(), [](auto& listener) { return bool(listener); });
}

void ListenerList::add(AnyCallback listener)
{
    if (listener && !has(listener)) list_.push_back(std::move(listener));
}

void ListenerList::remove(const AnyCallback& listener)
{
    std::erase_if(list_, [&](const AnyCallback& one) { return one.same(listener); });
}

bool ListenerList::has(const AnyCallback& listener) const
{
    return std::any_of(list_.begin(), list_.end(), [&](const AnyCallback& one) { return one.same(listener); });
}

std::vector<AnyCallback> ListenerList::all()
{
    // Only this call shrinks the list for lost owners. The result is a copy, so listeners may be
    // added or removed while the caller goes through it.
    std::erase_if(list_, [](const AnyCallback& listener) { return !listener; });
    return list_;
}
