#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"
#include "net/protocol/PacketType.h"

#include <cstdint>
#include <typeinfo>

/// Told of a packet of its class. The listener of a reply returns the reply's nReturnCode: the player is shown the
/// text of a code below -1. All others return 0.
template <class Packet> using PacketListener = Callback<int32_t(const Held<Packet>&)>;

/// A PacketListener of whichever class, as it stands in the lists. The same listener is found again.
class PacketResponsListener
{
public:
    template <class Packet>
    PacketResponsListener(const PacketListener<Packet>& listener)
        : listener_(listener), type_(&PacketType::of(typeid(Packet))), tell_(&tell<Packet>)
    {
    }
    template <class Owner, class Class, class Packet>
    PacketResponsListener(Owner* owner, int32_t (Class::*member)(const Held<Packet>&))
        : PacketResponsListener(PacketListener<Packet>(owner, member))
    {
    }

    /// It has something to call, and its owner still exists.
    explicit operator bool() const { return bool(listener_); }
    /// Of the packets that it is told of.
    int32_t id() const { return type_->id; }

    int32_t operator()(const Held<void>& packet) const { return tell_(listener_, packet); }
    /// To whoever waits for a reply that cannot come any more: an empty one with the code -1.
    void tellNoReply() const;

    friend bool operator==(const PacketResponsListener& a, const PacketResponsListener& b)
    {
        return a.type_ == b.type_ && a.listener_.same(b.listener_);
    }

private:
    template <class Packet> static int32_t tell(const AnyCallback& listener, const Held<void>& packet)
    {
        return PacketListener<Packet>::of(listener)(std::static_pointer_cast<Packet>(packet));
    }

    AnyCallback listener_;
    const PacketType* type_;
    int32_t (*tell_)(const AnyCallback& listener, const Held<void>& packet);
};
