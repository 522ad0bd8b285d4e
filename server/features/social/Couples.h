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

/// A couple, with the data of both partners.
struct Bond
{
    struct Half
    {
        uint32_t player = 0;
        bool wantsToPart = false;
        DateTime hasWanted; // since when; unset for requests from earlier versions
        std::string message;
        DateTime messageTime;
        std::vector<DateTime> hearts; // received from the partner
        int32_t points = 0;           // from hearts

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

/// All couples and proposals of the service, saved with its players.
struct Couples
{
    static constexpr int32_t pointsOfHeart = 10, ring = 2311; // item

    std::vector<Bond> bonds;
    std::vector<Proposal> proposals;

    /// Returns the player's couple, or null.
    Bond* of(const Player& player);
    Bond* of(uint32_t player);
    /// Removes the couples and proposals of deleted players.
    void removeDeletedPlayers(GameService& service);

    FIELDS(bonds, proposals)
};

Couples& couplesOf(const Player& player);

/// The two halves of a couple: the player's own, and the partner's.
struct Halves
{
    Bond::Half &own, &other;
};
/// Throws Refusal if the player has no partner.
Halves halvesOf(const Player& player);

/// Makes two players a couple, and removes all their proposals.
void makeCouple(const Player& one, const Player& other);
/// Updates the player's abilities after the end of the couple, and notifies the client.
void tellBreakup(Player& player);

/// Returns the abilities of the couple ring, and of the couple skill, which grows with received hearts.
_ABILITY_INFO abilitiesOfCouple(const Player& player);
/// Gives a sample character a partner, with messages and hearts.
void findPartner(Player& player);
} // namespace server
