#pragma once

#include "net/protocol/records/Groups.h"

#include <vector>

namespace server
{
class GameService;
class Player;

/// The only one of the service: whoever looks for a party joins it.
class Party
{
public:
    explicit Party(GameService& service) : service(service) {}

    bool has(const Player& player) const;
    bool isLedBy(const Player& player) const;
    bool isFull() const;
    void join(const Player& player);
    void leave(const Player& player);
    /// An empty one for who is not in it.
    _PARTY describe(const Player& player) const;
    /// Tells them how the others are, once a second.
    void update();

private:
    std::vector<Player*> members() const;
    void tell() const;

    GameService& service;
    std::vector<uint32_t> ids; // of the players; the first one leads it
    double next = 0;
};
} // namespace server
