#pragma once

#include "net/protocol/records/User.h"

#include <vector>

namespace server
{
class GameService;
class Player;

/// Single arena: fights against saved characters of other players, or NPC masters. The client simulates the fight, the service
/// checks the challenge and updates ranks and rewards.
class SingleArena
{
public:
    static constexpr int32_t zone = 901;

    explicit SingleArena(GameService& service) : service_(service) {}

    /// Fills an empty ranking with NPC masters.
    void invite();

    /// Returns the records of opponents with a similar rank. Players without a rank come last.
    std::vector<_ARENA_DATA> opponentsOf(const Player& player) const;
    /// Returns the records of all ranked fighters, the best first.
    std::vector<_ARENA_DATA> best() const;
    /// Copies the player's rank into the player's record, if there is one.
    void readRank(Player& player) const;

    // ---- Requests of the player. They throw Refusal if a condition is not met.
    /// Moves the player into the arena. After five challenges a day, each costs more rubies than the one before.
    void challenge(Player& player, uint32_t opponent);
    /// Marks a fighter as loaded by the player's client. The challenge counts as soon as both fighters are loaded.
    void introduce(Player& player, uint32_t fighter);
    /// Saves the result. After a victory over a higher rank, `player` gets that rank. Ignores a repeated result.
    const _ARENA_DATA& finish(Player& player, bool hasWon);
    /// Selects the pet that fights for the player, also when others challenge the character.
    const _ARENA_DATA& choosePet(Player& player, int32_t pet);

    /// Daily reset: mails the rewards for rank and grade, and restores the free challenges.
    static void startDay(Player& player);

private:
    void rank(Player& player, uint32_t opponent, bool hasWon);
    void countPoints(Player& player, bool hasWon);

    GameService& service_;
};
} // namespace server
