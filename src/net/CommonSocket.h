#pragma once

#include "core/ConcurrentQueue.h"
#include "engine/Callback.h"
#include "engine/Slots.h"
#include "net/ProtocolProcessor.h"
#include "net/Transport.h"

#include <future>

class PacketDispatcher;

/// One connection to the game server. What arrives is read on the transport's thread and waits for the main thread,
/// which deals with it in Update. It is not opened again: each attempt takes a new one.
class CommonSocket
{
public:
    using Bytes = ProtocolProcessor::Bytes;

    /// "ws://" and "wss://" open a WebSocket, every other scheme TCP. For `tlsPin` see Transport::connect.
    CommonSocket(std::string address, PacketDispatcher& packetManager, std::string tlsPin = "");
    ~CommonSocket();

    /// Starts to connect. Then open or error is called; after open, either close or error, once. They run in Update,
    /// but for that of an address which is none.
    void Open(Action open, Action close, Action error);
    /// Also raises close, unless the connection has ended before.
    void Close();
    bool IsConnected() const;
    /// Whether the server could not show that it has the pinned key.
    bool HasOtherKey() const { return hasOtherKey_; }

    /// Any thread: sends the payload of a packet. False when there is no connection to send it on.
    bool Send(Bytes payload);
    template <WithFields Packet> bool Send(const Packet& packet)
    {
        std::vector<uint8_t> payload(encodedSize<Packet>);
        BinaryConverter::Write(payload, 0, packet);
        return Send(Bytes(payload));
    }

    /// On the transport's thread.
    void ReceivePacket(Bytes payload);

    /// Once a frame: dispatches packets until there is none or 33 ms have passed, but at least one.
    void Update();

    const ProtocolProcessor& protocol() const { return Protocol; }
    std::string ToString() const;

private:
    /// What waits for the main thread: a packet, or a callback of Open, which has its place between them.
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
    std::atomic<bool> ended_ = false, hasOtherKey_ = false;
    Action Openlinster, Closelinster, ErrorLinster;
    std::future<std::vector<HostEndPoint>> host_; // while its name is looked up
    std::unique_ptr<Transport> Client;            // goes first: its thread uses the others
};
