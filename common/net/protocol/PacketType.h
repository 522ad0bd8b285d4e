#pragma once

// Packet registry: creates and serializes packets whose class is known only by the id:
//
//     const PacketType* type = PacketType::fromServer(id);     // null: unknown id
//     Held<void> packet = type->read(payload);
//     …
//     auto login = std::static_pointer_cast<_PACKET_RESPONSE_LOGIN>(packet);
//
// packets/ has one header for each subject. A packet's name tells its sender:
//
//     _PACKET_REQUEST_, _PACKET_CLIENT_SERVER_     the client
//     _PACKET_RESPONSE_, _PACKET_SERVER_CLIENT_    the server, in reply to the request of the same name
//     _PACKET_BROADCAST_, _PACKET_SEND_            the server, as a notification
//
// The id of a reply is that of its request plus 1; exceptions are noted in the headers. nReturnCode is above 0 for success, 0
// for failure, and below 0 an ErrorCode.

#include "engine/Slots.h"

#include <cstdint>
#include <span>
#include <typeinfo>
#include <vector>

struct PacketType
{
    enum class Kind : uint8_t {
        Request,
        Reply,
        Push,
        Unused // defined, but neither sent nor received by this client
    };

    int32_t id;
    Kind kind;
    size_t size; // size of the payload, including the id
    const char* name;

    /// Returns the type of the reply or notification with this id. Null for unknown ids and unused packets.
    static const PacketType* fromServer(int32_t id);
    /// Returns the type of the request with this id. Null for unknown ids and unused packets.
    static const PacketType* fromClient(int32_t id);
    /// Returns the type of a packet class.
    static const PacketType& of(const std::type_info& packet);
    /// Returns all packet types. Two unused requests have the same ids as their replies.
    static const std::vector<PacketType>& all();

    Held<void> make() const { return {create(), destroy}; }
    /// Deserializes a payload to a new packet. Throws a BinaryError that names the packet's class if the payload is too short
    /// or invalid.
    Held<void> read(std::span<const uint8_t> payload) const;
    /// Serializes a packet of this type to `payload`.
    void write(const void* packet, std::span<uint8_t> payload) const { encode(packet, payload); }

    // Functions that depend on the class. The macro PACKET sets them.
    const std::type_info* packet;
    void* (*create)();
    void (*destroy)(void* packet);
    void (*decode)(std::span<const uint8_t> payload, void* packet);
    void (*encode)(const void* packet, std::span<uint8_t> payload);
    /// Sets the packet's return code. Does nothing if the packet has none.
    void (*setReturnCode)(void* packet, int32_t code);
    bool hasReturnCode;
};
