#pragma once

// Handlers for notifications (unsolicited packets from the service), in the source of the window or manager that shows them, or
// in a file for their subject, as features/guild/GuildNews.cpp. Two handlers for one packet are a linker error.
//
//     RECV(_PACKET_BROADCAST_NOTICE) { … data->szMessage … return 0; }
//
// Active from the first zone on. For packets that can arrive with or right after the login reply:
// RECV(_PACKET_SEND_LUCKY_SHOP_LIST, News::FromLogin).

#include "packets/PacketListener.h"

#include <functional>

class PacketDispatcher;

struct News
{
    enum Begin { FromFirstZone, FromLogin };

    /// Registers a handler for `Packet`. The handler stays inactive until listen(). Always returns true.
    template <class Packet>
    static bool registerHandler(const PacketListener<Packet>& listener, Begin begin = FromFirstZone)
    {
        return add(begin, [listener] { return PacketResponsListener(listener); }); // lazy: ids are not assigned yet
    }
    /// Activates the handlers that were registered with this `begin`.
    static void listen(PacketDispatcher& packets, Begin begin);

private:
    static bool add(Begin begin, std::function<PacketResponsListener()> listener);
};

#define RECV(Packet, ...)                                                                                              \
    static int32_t recv##Packet(const Held<Packet>& data);                                                             \
    extern const bool known##Packet;                                                                                   \
    const bool known##Packet = News::registerHandler<Packet>(recv##Packet __VA_OPT__(, ) __VA_ARGS__);                 \
    static int32_t recv##Packet([[maybe_unused]] const Held<Packet>& data)
