#pragma once

#include <boost/asio/ip/tcp.hpp>
#include <cstdint>
#include <map>
#include <memory>

namespace server
{
/// Limits the connections of each network prefix. A new connection above the limit closes the oldest one of its prefix, so
/// that others still find room.
class ConnectionLimit
{
public:
    using Socket = boost::asio::ip::tcp::socket;
    /// Releases the place of a connection when destroyed.
    using Place = std::shared_ptr<void>;

    explicit ConnectionLimit(std::ptrdiff_t perPrefix) : perPrefix_(perPrefix) {}

    /// `socket` stays where it is as long as the returned place exists.
    Place add(const boost::asio::ip::address& prefix, Socket& socket)
    {
        const std::pair place(prefix, ++last_);
        const auto oldest = connections_.lower_bound({prefix, 0});
        if (std::distance(oldest, connections_.upper_bound(place)) == perPrefix_) {
            boost::system::error_code ignored;
            oldest->second->set_option(boost::asio::socket_base::linger(true, 0), ignored); // frees its buffers at once
            oldest->second->close(ignored);
            connections_.erase(oldest);
        }
        connections_.emplace(place, &socket);
        return {nullptr, [this, place](void*) { connections_.erase(place); }};
    }

private:
    /// By prefix, and in the order of arrival.
    std::map<std::pair<boost::asio::ip::address, int64_t>, Socket*> connections_;
    const std::ptrdiff_t perPrefix_;
    int64_t last_ = 0;
};
} // namespace server
