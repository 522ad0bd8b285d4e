#pragma once

#include <boost/asio/ip/tcp.hpp>
#include <cstdint>
#include <map>
#include <memory>

namespace server
{
/// Connection limit for each network prefix, and in total, against denial of service. A new connection above the limit of its
/// prefix closes the oldest one of that prefix. Above the total limit, it closes the oldest one of the prefix with most
/// connections.
class ConnectionLimit
{
public:
    using Socket = boost::asio::ip::tcp::socket;
    /// Slot of a connection in the limit, released on destruction.
    using Place = std::shared_ptr<void>;

    ConnectionLimit(std::ptrdiff_t perPrefix, size_t total) : perPrefix_(perPrefix), total_(total) {}

    /// Adds a connection, and closes another one if there are too many. `socket` must not move while the returned place exists.
    Place add(const boost::asio::ip::address& prefix, Socket& socket)
    {
        const std::pair place(prefix, ++last_);
        const auto oldest = connections_.lower_bound({prefix, 0});
        if (std::distance(oldest, connections_.upper_bound(place)) == perPrefix_)
            close(oldest);
        else if (connections_.size() == total_)
            close(oldestOfLargestPrefix());
        connections_.emplace(place, &socket);
        return {nullptr, [this, place](void*) { connections_.erase(place); }};
    }

private:
    /// Connections by prefix, and in the order of arrival.
    using Connections = std::map<std::pair<boost::asio::ip::address, int64_t>, Socket*>;

    void close(Connections::iterator connection)
    {
        boost::system::error_code ignored;
        connection->second->set_option(boost::asio::socket_base::linger(true, 0), ignored); // frees its buffers at once
        connection->second->close(ignored);
        connections_.erase(connection);
    }

    Connections::iterator oldestOfLargestPrefix()
    {
        auto found = connections_.begin();
        std::ptrdiff_t most = 0;
        for (auto first = connections_.begin(); first != connections_.end();) {
            const auto next = connections_.upper_bound({first->first.first, last_});
            const auto count = std::distance(first, next);
            if (count > most || (count == most && first->first.second < found->first.second)) {
                found = first;
                most = count;
            }
            first = next;
        }
        return found;
    }

    Connections connections_;
    const std::ptrdiff_t perPrefix_;
    const size_t total_;
    int64_t last_ = 0;
};
} // namespace server
