#pragma once

#include "net/protocol/records/User.h"

#include <vector>

namespace server
{
class GameService;
class Player;

/// The arena where one fights alone against what the service keeps of another player's character. The client computes the
/// fight; here is who may challenge whom, and what he wins by it. Some masters wait for whoever comes.
class SingleArena
{
public:
    static constexpr int32_t zone = 901;

    explicit SingleArena(GameService& service) : service_(service) {}

    /// The masters come, unless they are there. Nobody plays them.
    void invite();

    /// Some who are better, then some who are not. Who has never fought here is the last of all.
    std::vector<Player*> opponentsOf(const Player& player) const;
    std::vector<Player*> best() const;

    // ---- What the player wishes. These refuse the request when it cannot be.
    /// Leads him there. After five challenges a day, each costs more rubies than the one before.
    void challenge(Player& player, uint32_t opponent);
    /// His client gets to know a fighter. Once it knows both, they fight, and the challenge counts.
    void introduce(Player& player, uint32_t fighter);
    /// Who beats a better one takes his rank, and those between move down. The same result may come again.
    const _ARENA_DATA& finish(Player& player, bool hasWon);
    /// It fights on his side, and for the character that others challenge.
    const _ARENA_DATA& choosePet(Player& player, int32_t pet);

    /// Rewards for his rank and his grade come by mail, and he may challenge others again.
    static void startDay(Player& player);

private:
    void rank(Player& player, uint32_t opponent, bool hasWon);
    void countPoints(Player& player, bool hasWon);

    GameService& service_;
};
} // namespace server
