#pragma once

#include "engine/Http.h"
#include "server/GameService.h"

namespace server
{
/// What arrives at the service.
WebRequest toWebRequest(const HttpRequest& request);

/// The game service, for a client in the same process: packets and web requests travel in memory, once a frame.
class LocalService : public GameService
{
public:
    explicit LocalService(std::filesystem::path data);
    ~LocalService();

    /// So many seconds of the game pass until the client gets an answer, or hears any news. The service has acted by
    /// then.
    double lag = usualLag;
    inline static double usualLag = 0; // of each new one
    inline static bool usuallySellsForMoney = false;
    /// Once the lag is over; at once if there is none. All of this happens in the order in which it was asked for.
    void afterLag(std::function<void()> deliver);

private:
    struct Wires;
    std::unique_ptr<Wires> wires_;
};
} // namespace server
