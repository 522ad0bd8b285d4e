#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"

#include <cstdint>

/// Told of a packet of its class. The listener of a reply returns the reply's nReturnCode: the player is shown the
/// text of a code below -1. All others return 0.
template <class Packet> using PacketListener = Callback<int32_t(const Held<Packet>&)>;

template <class Packet> int32_t packetId()
{
    static const int32_t id = std::make_shared<Packet>()->nID;
    return id;
}

/// A PacketListener of whichever class, as it stands in the lists. The same listener is found again.
class PacketResponsListener
{
    struct Any
    {
        virtual ~Any() = default;
        virtual bool isThere() const = 0;
        virtual bool same(const Any& other) const = 0;
        virtual int32_t id() const = 0;
        virtual int32_t tell(const Held<void>& packet) const = 0;
        virtual void tellNoReply() const = 0;
    };

    template <class Packet> struct Of final : Any
    {
        PacketListener<Packet> listener;
        explicit Of(PacketListener<Packet> l) : listener(std::move(l)) {}
        bool isThere() const override { return bool(listener); }
        bool same(const Any& other) const override
        {
            const auto* of = dynamic_cast<const Of*>(&other);
            return of && of->listener == listener;
        }
        int32_t id() const override { return packetId<Packet>(); }
        int32_t tell(const Held<void>& packet) const override
        {
            return listener(std::static_pointer_cast<Packet>(packet));
        }
        void tellNoReply() const override
        {
            if constexpr (requires(Packet packet) { packet.nReturnCode; }) {
                auto reply = std::make_shared<Packet>();
                reply->nReturnCode = -1;
                listener(reply);
            }
        }
    };

public:
    template <class Packet>
    PacketResponsListener(PacketListener<Packet> listener)
        : any_(static_cast<Any*>(new Of<Packet>(std::move(listener))))
    {
    }
    template <class Owner, class Class, class Packet>
    PacketResponsListener(Owner* owner, int32_t (Class::*member)(const Held<Packet>&))
        : PacketResponsListener(PacketListener<Packet>(owner, member))
    {
    }

    /// It has something to call, and its owner still exists.
    explicit operator bool() const { return any_->isThere(); }
    /// Of the packets that it is told of.
    int32_t id() const { return any_->id(); }

    int32_t operator()(const Held<void>& packet) const { return any_->tell(packet); }
    /// To whoever waits for a reply that cannot come any more: an empty one with the code -1.
    void tellNoReply() const { any_->tellNoReply(); }

    friend bool operator==(const PacketResponsListener& a, const PacketResponsListener& b)
    {
        return a.any_ == b.any_ || a.any_->same(*b.any_);
    }

private:
    std::shared_ptr<const Any> any_;
};
