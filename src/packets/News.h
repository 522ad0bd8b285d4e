#pragma once

// What the game server says unasked. Each piece of news has one listener, beside what shows it: in the source of that
// window or manager, or with other news of its subject, as in features/guild/GuildNews.cpp. The linker refuses a second one.
//
//     RECV(_PACKET_BROADCAST_NOTICE) { … data->szMessage … return 0; }
//
// It listens from the first zone on. What can come with the reply to the login, or right after it, says so:
// RECV(_PACKET_SEND_LUCKY_SHOP_LIST, News::FromLogin).

#include "packets/PacketListener.h"

#include <functional>

class PacketDispatcher;

struct News
{
    enum Begin { FromFirstZone, FromLogin };

    /// It stays known from the start of the program on. Always true.
    template <class Packet>
    static bool registerHandler(const PacketListener<Packet>& listener, Begin begin = FromFirstZone)
    {
        return add(begin, [listener] { return PacketResponsListener(listener); }); // packets have no numbers yet
    }
    /// Adds all that begin then.
    static void listen(PacketDispatcher& packets, Begin begin);

private:
    static bool add(Begin begin, std::function<PacketResponsListener()> listener);
};

#define RECV(Packet, ...)                                                                                              \
    static int32_t recv##Packet(const Held<Packet>& data);                                                             \
    extern const bool known##Packet;                                                                                   \
    const bool known##Packet = News::registerHandler<Packet>(recv##Packet __VA_OPT__(, ) __VA_ARGS__);                 \
    static int32_t recv##Packet([[maybe_unused]] const Held<Packet>& data)
