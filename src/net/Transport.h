#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct HostEndPoint;

/// Network address "scheme://host:port/path".
struct Address
{
    std::string scheme, host;
    int port = 0;
    std::string path = "/";

    /// Parses an address. Only "ws" and "wss" have a default port. Throws std::invalid_argument.
    static Address parse(const std::string& text);
    bool isWebSocket() const;
};

/// Connection to the game server over TCP, a WebSocket, or in memory (MemoryTransport). Starts connecting when created.
class Transport
{
public:
    using Bytes = std::span<const uint8_t>;
    enum class ReadyState : uint16_t { Connecting, Open, Closing, Closed };

    /// Callbacks of a connection: OnOpen, then OnMessage for received data, finally OnClose or OnError. If the client closes
    /// the connection, neither OnClose nor OnError is called. All callbacks run on the transport's thread; for a connection in
    /// memory, they run in Update().
    struct Handlers
    {
        std::function<void()> OnOpen;
        std::function<void(Bytes bytes)> OnMessage;
        std::function<void(const std::string& reason)> OnClose; // closed by the server
        std::function<void(const std::string& error)> OnError;  // not established, or lost
        /// Reports that the TLS handshake with a pinned key has failed, except after a timeout. `hasOtherKey`: whether the
        /// server has another key; false, for example, if the server does not use TLS.
        std::function<void(bool hasOtherKey)> OnTlsFailure = {}; // before OnError
    };

    /// Starts connecting. Tries `endPoints` in order, with one timeout for all of them. If `tlsPin` is not empty, requires TLS
    /// with a server key that has this publicKeyPin().
    static std::unique_ptr<Transport> connect(const Address& address, const std::vector<HostEndPoint>& endPoints,
                                              Handlers handlers, const std::string& tlsPin = "");

    /// Closes the connection. No handler runs after the destructor has returned.
    virtual ~Transport() = default;

    virtual ReadyState readyState() const = 0;
    /// Sends data, in the order of the calls. Over a WebSocket, each call sends one message. Can be called from any thread.
    virtual void Send(std::vector<uint8_t> bytes) = 0;
    /// Receives data for a connection in memory, and runs its handlers. Call it once a frame on the main thread.
    virtual void Update() {}
};
