#pragma once

#include "core/ConcurrentQueue.h"
#include "engine/Callback.h"
#include "engine/Slots.h"
#include "net/ProtocolProcessor.h"
#include "net/Transport.h"

#include <future>

class PacketDispatcher;

/// Connection to the game server. Update() dispatches the received packets on the main thread. Cannot be reopened: each attempt
/// needs a new object.
class CommonSocket
{
public:
    using Bytes = ProtocolProcessor::Bytes;

    /// `address`: "ws://" and "wss://" open a WebSocket, other schemes TCP. `tlsPin`: see Transport::connect.
    CommonSocket(std::string address, PacketDispatcher& packetManager, std::string tlsPin = "");
    ~CommonSocket();

    /// Starts to connect, and calls `open` on success. When the attempt fails or the connection ends, calls either `close` or
    /// `error`. Callbacks run in Update(); for an invalid address, `error` is called immediately.
    void Open(Action open, Action close, Action error);
    /// Closes the connection. Queues the `close` callback of Open() for Update(), unless the connection has ended before.
    void Close();
    bool IsConnected() const;
    /// Whether the connection has failed because the server has another key than the pinned one.
    bool HasOtherKey() const { return hasOtherKey_; }
    /// Whether the TLS handshake with a pinned key has failed for another reason than the key or a timeout.
    bool HasFailedHandshake() const { return hasFailedHandshake_; }

    /// Sends the payload of a packet. False if not connected. Thread-safe while the connection is open, except during Close().
    bool Send(Bytes payload);
    template <WithFields Packet> bool Send(const Packet& packet)
    {
        std::vector<uint8_t> payload(encodedSize<Packet>);
        BinaryConverter::Write(payload, 0, packet);
        return Send(Bytes(payload));
    }

    /// Parses a received packet, and queues it for Update() if it is valid. Called on the transport's thread; for a connection
    /// in memory, in Update().
    void ReceivePacket(Bytes payload);

    /// Dispatches received packets and the callbacks of Open(). Call it once a frame. After about 33 ms, the remaining packets
    /// wait for the next frame.
    void Update();

    const ProtocolProcessor& protocol() const { return Protocol; }
    std::string ToString() const;

private:
    /// Queue entry: a received packet, or a callback of Open(). They share a queue to keep their order.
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
