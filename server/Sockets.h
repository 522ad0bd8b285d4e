#pragma once

#include <memory>
#include <string>

namespace server
{
class GameService;

/// Opens the service to the network: its web address and its game port, where clients may also speak WebSocket.
/// Everything happens within run(), on the thread that calls it.
class Sockets
{
public:
    /// Port 0 takes a free one. Throws std::runtime_error when a port is taken.
    Sockets(GameService& service, const std::string& address, int port, int gamePort);
    ~Sockets();

    /// Serves for so many seconds, or, with 0, what is there now.
    void run(double seconds);

    /// Who has said nothing for so many seconds is hung up on.
    inline static double idleTimeout = 60;
    /// Or has taken nothing, while something waits for him.
    inline static double sendTimeout = 10;

private:
    struct Network;
    std::unique_ptr<Network> network_;
};
} // namespace server
