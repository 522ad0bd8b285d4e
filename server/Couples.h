#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "tables/rows/AbilityInfo.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace server
{
class GameService;
class Player;

/// Two who are together, with what each has done for the other.
struct Bond
{
    struct Half
    {
        uint32_t player = 0;
        bool wantsToPart = false;
        DateTime hasWanted; // since then; unknown of those who have asked in an earlier version
        std::string message;
        DateTime messageTime;
        std::vector<DateTime> hearts; // that it has got
        int32_t points = 0;           // for them

        FIELDS(player, wantsToPart, hasWanted, message, messageTime, hearts, points)
    };
    std::array<Half, 2> halves;
    DateTime since;

    FIELDS(halves, since)
};

struct Proposal
{
    uint32_t from = 0, to = 0;

    FIELDS(from, to)
};

/// All of a service. They are saved with its players.
struct Couples
{
    std::vector<Bond> bonds;
    std::vector<Proposal> proposals;

    /// Null for who is alone.
    Bond* of(const Player& player);
    /// Of players who no longer exist, nothing is left.
    void removeDeletedPlayers(const GameService& service);

    FIELDS(bonds, proposals)
};

/// Of its ring, and of the skill that the partner's hearts have brought it.
_ABILITY_INFO abilitiesOfCouple(const Player& player);
/// A sample character finds a partner, with some months behind them.
void findPartner(Player& player);
} // namespace server
