/*
 * Implements callbacks that can be copied and compared, and lists of them. Copies of a callback
 * share one Call, and a ListenerList uses same() to avoid duplicates and to find what to remove.
 */
#include "engine/Callback.h"

#include <algorithm>

AnyCallback::AnyCallback() = default;
AnyCallback::AnyCallback(const AnyCallback& other) = default;
AnyCallback::AnyCallback(AnyCallback&& other) noexcept = default;
AnyCallback& AnyCallback::operator=(const AnyCallback& other) = default;
AnyCallback& AnyCallback::operator=(AnyCallback&& other) noexcept = default;
AnyCallback::~AnyCallback() = default;

// The deleter runs with the last copy, so `destroy` is called once.
AnyCallback::AnyCallback(const Call& call)
    : call_(new Call(call), [](const Call* made) {
          if (made->destroy) made->destroy(made->object);
          delete made;
      })
{
}
AnyCallback::AnyCallback(const Call& call, Object* owner) : AnyCallback(call)
{
    owner_ = owner;
    owned_ = true;
}

// `owned_` tells a callback that never had an owner from one whose `owner_` has become null; the
// latter counts as empty.
AnyCallback::operator bool() const { return call_ && (!owned_ || owner_); }

bool AnyCallback::same(const AnyCallback& other) const
{
    if (call_ == other.call_) return true;
    // A Call with `destroy` equals only itself, even if another has the same function.
    if (!call_ || !other.call_ || call_->destroy || owner_ != other.owner_) return false;
    return call_->function == other.call_->function && call_->object == other.call_->object &&
           call_->member == other.call_->member;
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
    std::erase_if(list_, [](const AnyCallback& listener) { return !listener; });
    // Returns a copy, so changes to the list do not disturb a caller that is going through it.
    return list_;
}
