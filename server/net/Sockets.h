#pragma once

#include <memory>
#include <string>

namespace server
{
class GameService;

/// Network server for the web port and the game port, which accepts TCP and WebSocket. All handlers run within run(), on the
/// calling thread.
class Sockets
{
public:
    /// Opens both ports; 0: a free one. Throws std::runtime_error if a port is taken.
    Sockets(GameService& service, const std::string& address, int port, int gamePort);
    ~Sockets();

    /// Serves clients for `seconds`. 0: only handles pending events.
    void run(double seconds);

    /// Idle timeout of a connection, in seconds.
    inline static double idleTimeout = 60;
    /// Send timeout, in seconds: a game client is disconnected if the send buffer of its socket is full, and the client takes
    /// no data for so long (a slow consumer).
    inline static double sendTimeout = 10;

private:
    struct Network;
    std::unique_ptr<Network> network_;
};
} // namespace server
