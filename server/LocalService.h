#pragma once

#include "server/GameService.h"

namespace server
{
/// The game service, for a client in the same process: packets and web requests travel in memory, once a frame.
class LocalService : public GameService
{
public:
    explicit LocalService(std::filesystem::path data);
    ~LocalService();

private:
    struct Wires;
    std::unique_ptr<Wires> wires_;
};
} // namespace server
