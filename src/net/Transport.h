#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct HostEndPoint;

/// "scheme://host:port/path"
struct Address
{
    std::string scheme, host;
    int port = 0;
    std::string path = "/";

    /// Throws std::invalid_argument for any other text. Only "ws" and "wss" can go without a port.
    static Address parse(const std::string& text);
    bool isWebSocket() const;
};

/// One connection to the game server, from the moment it begins to connect: TCP, a WebSocket, or a MemoryTransport.
class Transport
{
public:
    using Bytes = std::span<const uint8_t>;
    enum class ReadyState : uint16_t { Connecting, Open, Closing, Closed };

    /// Called on the transport's own thread, one after the other: opened at most once, then what arrives, and at last
    /// either closed or failed, unless the client has closed it.
    struct Handlers
    {
        std::function<void()> OnOpen;
        std::function<void(Bytes bytes)> OnMessage;
        std::function<void(const std::string& reason)> OnClose; // by the server
        std::function<void(const std::string& error)> OnError;  // it cannot connect, or the line is broken
        std::function<void()> OnOtherKey =
            {}; // before OnError: the server does not speak TLS, or not with the pinned key
    };

    /// To the first end point that answers. The address says how, and what to ask for there. With a `tlsPin`, the connection
    /// uses TLS, and nothing is sent unless the server's certificate has this publicKeyPin.
    static std::unique_ptr<Transport> connect(const Address& address, const std::vector<HostEndPoint>& endPoints,
                                              Handlers handlers, const std::string& tlsPin = "");

    /// Closes the connection. Once this returns, none of the handlers runs or will.
    virtual ~Transport() = default;

    virtual ReadyState readyState() const = 0;
    /// Any thread. The bytes go out whole, one array after the other; over a WebSocket each is a message.
    virtual void Send(std::vector<uint8_t> bytes) = 0;
    /// Called once a frame, on the main thread.
    virtual void Update() {}
};
