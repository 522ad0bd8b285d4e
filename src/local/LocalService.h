#pragma once

#include "engine/Http.h"
#include "local/ScriptedService.h"

namespace server
{
/// Converts an HTTP request for the service.
WebRequest toWebRequest(const HttpRequest& request);

/// Local game service in the client's process, also as the mock server of tests. Packets and web requests stay in memory.
class LocalService : public ScriptedService
{
public:
    explicit LocalService(std::filesystem::path data);
    ~LocalService();

    /// Simulated latency of replies and notifications, in seconds of game time. Requests take effect immediately.
    double lag = usualLag;
    inline static double usualLag = 0; // initial lag of new services
    inline static bool usuallySellsForMoney = false;
    /// Calls `deliver` after the lag, or immediately if the lag is 0. Keeps the order of the calls.
    void afterLag(std::function<void()> deliver);

private:
    struct Wires;
    std::unique_ptr<Wires> wires_;
};
} // namespace server
