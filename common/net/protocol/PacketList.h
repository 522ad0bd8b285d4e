/*
 * Turns a packet class into a PacketType entry: PACKET supplies the id, name and wire size, and
 * PacketSteps supplies plain functions that hide the class behind void*. PacketType::all() joins
 * the lists declared here into one table.
 */
#pragma once

// Included by the sources that register the packets of a header, with their size on the wire.

#include "net/BinaryConverter.h"
#include "net/protocol/PacketType.h"

using PacketList = std::span<const PacketType>;

// Packet lists of the headers in packets/.
PacketList arenaPackets();
PacketList auctionPackets();
PacketList booksPackets();
PacketList chatPackets();
PacketList dungeonsPackets();
PacketList eventsPackets();
PacketList friendsPackets();
PacketList guildPackets();
PacketList itemsPackets();
PacketList manorPackets();
PacketList partyPackets();
PacketList petsPackets();
PacketList playerPackets();
PacketList purchasesPackets();
PacketList questsPackets();
PacketList skillsPackets();
PacketList systemPackets();
PacketList treasuresPackets();
PacketList upgradesPackets();
PacketList worldPackets();

// Token pasting derives the id constant: _PACKET_REQUEST_ARENA_LOG needs
// _PACKET_REQUEST_ARENA_LOG_ID.
#define PACKET(kind, Class, size) packetType<Class, size>(PacketType::Kind::kind, Class##_ID, #Class)

// The casts from void* are unchecked, so each pointer must really refer to a Packet.
template <class Packet> struct PacketSteps
{
    static void* create() { return new Packet; }
    static void destroy(void* packet) { delete static_cast<Packet*>(packet); }
    static void decode(std::span<const uint8_t> payload, void* packet)
    {
        BinaryConverter::Read(payload, 0, *static_cast<Packet*>(packet));
    }
    static void encode(const void* packet, std::span<uint8_t> payload)
    {
        BinaryConverter::Write(payload, 0, *static_cast<const Packet*>(packet));
    }
    // False for a packet without an nReturnCode member; setReturnCode then compiles to an empty
    // function.
    static constexpr bool hasReturnCode = requires(Packet reply) { reply.nReturnCode; };
    static void setReturnCode(void* packet, int32_t code)
    {
        if constexpr (hasReturnCode) static_cast<Packet*>(packet)->nReturnCode = code;
    }
};

template <class Packet, size_t size>
constexpr PacketType packetType(PacketType::Kind kind, int32_t id, const char* name)
{
    // Stops the build when the encoded size differs from the one given to PACKET, for example
    // after a member was added.
    static_assert(encodedSize<Packet> == size);
    using Steps = PacketSteps<Packet>;
    return {id,
            kind,
            size,
            name,
            &typeid(Packet),
            Steps::create,
            Steps::destroy,
            Steps::decode,
            Steps::encode,
            Steps::setReturnCode,
            Steps::hasReturnCode};
}
