#pragma once

#include "core/ConcurrentQueue.h"
#include "engine/Callback.h"
#include "engine/Slots.h"
#include "net/ProtocolProcessor.h"
#include "net/Transport.h"

#include <future>

class PacketDispatcher;

/// Connection to the game server. Packets are parsed on the transport's thread, and dispatched on the main thread in Update().
/// Cannot be reopened: each attempt needs a new object.
class CommonSocket
{
public:
    using Bytes = ProtocolProcessor::Bytes;

    /// `address`: "ws://" and "wss://" open a WebSocket, other schemes TCP. `tlsPin`: see Transport::connect.
    CommonSocket(std::string address, PacketDispatcher& packetManager, std::string tlsPin = "");
    ~CommonSocket();

    /// Connects, and calls `open`, or `error` on failure. When the connection ends later, calls either `close` or `error`.
    /// Callbacks run in Update(); only an invalid address calls `error` immediately.
    void Open(Action open, Action close, Action error);
    /// Closes the connection. Calls the `close` callback of Open(), unless the connection has ended before.
    void Close();
    bool IsConnected() const;
    /// Whether the server has another key than the pinned one.
    bool HasOtherKey() const { return hasOtherKey_; }
    /// Whether the TLS handshake has failed for another reason than the key.
    bool HasFailedHandshake() const { return hasFailedHandshake_; }

    /// Sends the payload of a packet. Any thread. False if not connected.
    bool Send(Bytes payload);
    template <WithFields Packet> bool Send(const Packet& packet)
    {
        std::vector<uint8_t> payload(encodedSize<Packet>);
        BinaryConverter::Write(payload, 0, packet);
        return Send(Bytes(payload));
    }

    /// Parses a packet. Called on the transport's thread.
    void ReceivePacket(Bytes payload);

    /// Dispatches received packets for about 33 ms. Called once a frame.
    void Update();

    const ProtocolProcessor& protocol() const { return Protocol; }
    std::string ToString() const;

private:
    /// Queue entry: a packet, or a callback of Open() in its order among the packets.
    struct Packet
    {
        int32_t id;
        Held<void> o;
        Action callback;
    };

    void Connect(const std::vector<HostEndPoint>& endPoints);
    Transport::Handlers Handlers();
    void End(const Action& listener);

    const std::string Url, TlsPin;
    PacketDispatcher& PacketManager;
    ConcurrentQueue<Packet> PacketList;
    ProtocolProcessor Protocol;
    std::atomic<bool> ended_ = false, hasOtherKey_ = false, hasFailedHandshake_ = false;
    Action Openlinster, Closelinster, ErrorLinster;
    std::future<std::vector<HostEndPoint>> host_; // pending name resolution
    std::unique_ptr<Transport> Client;            // destroyed first, because its thread uses the other members
};
