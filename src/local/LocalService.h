#pragma once

#include "engine/Http.h"
#include "local/ScriptedService.h"

namespace server
{
/// Converts an HTTP request of the client to the request type of the service.
WebRequest toWebRequest(const HttpRequest& request);

/// Game service in the client's process, for tests and sample games. Packets and web requests reach it without a network.
class LocalService : public ScriptedService
{
public:
    explicit LocalService(std::filesystem::path data);
    ~LocalService();

    /// Simulated latency of packets and web replies from the service, in seconds of game time. Replies to blocking web requests
    /// are not delayed.
    double lag = usualLag;
    inline static double usualLag = 0; // initial lag of new services
    inline static bool usuallySellsForMoney = false;
    /// Calls `deliver` after `lag` seconds of game time, but not before earlier calls have been delivered.
    void afterLag(std::function<void()> deliver);

private:
    struct Wires;
    std::unique_ptr<Wires> wires_;
};
} // namespace server
