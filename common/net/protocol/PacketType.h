#pragma once

// What can be done with a packet whose class is known only by its id:
//
//     const PacketType* type = PacketType::fromServer(id);     // none: not an id that the client knows
//     Held<void> packet = type->read(payload);
//     …
//     auto login = std::static_pointer_cast<_PACKET_RESPONSE_LOGIN>(packet);
//
// The packets stand in packets/, one header for each subject. Their names tell who sends them:
//
//     _PACKET_REQUEST_, _PACKET_CLIENT_SERVER_     the client
//     _PACKET_RESPONSE_, _PACKET_SERVER_CLIENT_    the server, to answer the request of the same name
//     _PACKET_BROADCAST_, _PACKET_SEND_            the server, unasked
//
// A reply's id is its request's plus 1; the exceptions are noted there. Its nReturnCode is above 0 for
// success, 0 for failure, and below 0 one of ErrorCode.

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
        Unused // defined, but this client neither sends nor receives it
    };

    int32_t id;
    Kind kind;
    size_t size; // of the payload, the id included
    const char* name;

    /// The reply or push with this id, or none.
    static const PacketType* fromServer(int32_t id);
    /// The request with this id, or none.
    static const PacketType* fromClient(int32_t id);
    /// That of a packet's class.
    static const PacketType& of(const std::type_info& packet);
    /// The whole catalogue. Two ids stand in it twice, for an unused request and its reply.
    static const std::vector<PacketType>& all();

    Held<void> make() const { return {create(), destroy}; }
    /// A new packet with the contents of a payload. Throws BinaryError, with the name of the class.
    Held<void> read(std::span<const uint8_t> payload) const;
    /// Fills the first `size` bytes with a packet of this class.
    void write(const void* packet, std::span<uint8_t> payload) const { encode(packet, payload); }

    // What depends on the class; PACKET sets it.
    const std::type_info* packet;
    void* (*create)();
    void (*destroy)(void* packet);
    void (*decode)(std::span<const uint8_t> payload, void* packet);
    void (*encode)(const void* packet, std::span<uint8_t> payload);
    /// Does nothing where there is none.
    void (*setReturnCode)(void* packet, int32_t code);
    bool hasReturnCode;
};
