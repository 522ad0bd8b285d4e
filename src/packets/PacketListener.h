#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"
#include "net/protocol/PacketType.h"

#include <cstdint>
#include <typeinfo>

/// Listener for packets of a class. A result below -1 is an error code to show to the player, such as the nReturnCode of a
/// refusal.
template <class Packet> using PacketListener = Callback<int32_t(const Held<Packet>&)>;

/// Type-erased PacketListener, which can be compared.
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

    /// Whether there is a function, and its owner, if any, still exists.
    explicit operator bool() const { return bool(listener_); }
    /// Returns the id of the listener's packets.
    int32_t id() const { return type_->id; }

    int32_t operator()(const Held<void>& packet) const { return tell_(listener_, packet); }
    /// Reports a lost reply: calls the listener with an empty packet whose nReturnCode is -1. Does nothing for packets without
    /// that field.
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
