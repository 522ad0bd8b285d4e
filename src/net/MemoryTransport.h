#pragma once

#include "net/Transport.h"

#include <atomic>
#include <mutex>

/// Server's end of an in-memory connection, mainly for tests. The client receives the data in Transport::Update(). Example:
///
///     MemoryTransport::setServer([&](const std::string& url, const std::shared_ptr<MemoryTransport>& transport) {
///         transports.push_back(transport);
///         return true;                                            // false: connection refused
///     });
///     …                                                           // every frame:
///     for (auto& transport : transports) reader.Parse(transport->receive());
class MemoryTransport
{
public:
    using Bytes = Transport::Bytes;
    using Server = std::function<bool(const std::string& url, const std::shared_ptr<MemoryTransport>& transport)>;

    /// Redirects later connections to `server`; null: to the network.
    static void setServer(Server server);
    /// Connects to the server that setServer() has set. Null without one.
    static std::unique_ptr<Transport> connect(const std::string& url, Transport::Handlers handlers);

    /// Returns the data that the client has sent since the last call.
    std::vector<uint8_t> receive();
    void Send(Bytes bytes);
    /// Closes the connection from the server's side. The client still receives the data that was sent before.
    void Close();
    /// Whether neither side has closed the connection.
    bool isOpen() const;

private:
    class ClientEnd;

    std::mutex mutex_; // both sides may use threads
    std::vector<uint8_t> toServer_, toClient_;
    std::atomic<bool> open_ = true;
};
