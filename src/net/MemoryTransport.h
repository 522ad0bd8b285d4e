#pragma once

#include "net/Transport.h"

#include <atomic>
#include <mutex>

/// The server's end of a line in memory. What either side sends arrives in the next frame.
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

    /// From now on all connections of the game end here; null: they go through the network.
    static void setServer(Server server);
    /// None when they go through the network.
    static std::unique_ptr<Transport> connect(const std::string& url, Transport::Handlers handlers);

    /// All that the client has sent since the last call.
    std::vector<uint8_t> receive();
    void Send(Bytes bytes);
    /// The server hangs up. What it has sent before still arrives.
    void Close();
    /// Neither side has hung up.
    bool isOpen() const;

private:
    class ClientEnd;

    std::mutex mutex_; // either side may have threads
    std::vector<uint8_t> toServer_, toClient_;
    std::atomic<bool> open_ = true;
};
