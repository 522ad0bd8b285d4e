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

    /// Callbacks for a connection, in this order: OnOpen, OnMessage, finally OnClose or OnError. If the client closes the
    /// connection, neither of the last two is called. All run on the transport's thread; for a connection in memory, in
    /// Update().
    struct Handlers
    {
        std::function<void()> OnOpen;
        std::function<void(Bytes bytes)> OnMessage;
        std::function<void(const std::string& reason)> OnClose; // closed by the server
        std::function<void(const std::string& error)> OnError;  // not established, or lost
        /// Called when TLS with the pinned key has failed. `hasOtherKey`: the server has another key. Otherwise, it does not
        /// use TLS, or the handshake was interrupted.
        std::function<void(bool hasOtherKey)> OnTlsFailure = {}; // before OnError
    };

    /// Connects to the first end point that answers. With a `tlsPin`, requires TLS with this public key.
    static std::unique_ptr<Transport> connect(const Address& address, const std::vector<HostEndPoint>& endPoints,
                                              Handlers handlers, const std::string& tlsPin = "");

    /// Closes the connection. No handler runs after the destructor has returned.
    virtual ~Transport() = default;

    virtual ReadyState readyState() const = 0;
    /// Sends data in order; over a WebSocket, each call is a message. Any thread.
    virtual void Send(std::vector<uint8_t> bytes) = 0;
    /// Called once a frame on the main thread.
    virtual void Update() {}
};
