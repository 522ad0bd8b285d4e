#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "net/protocol/records/User.h"

#include <array>
#include <memory>
#include <vector>

namespace server
{
class GameService;
class Player;
class Zone;
struct Guild;

/// The home of a guild: a zone of its own, for its members only.
struct Manor
{
    uint32_t guild = 0; // its number
    int32_t level = 1, exp = 0;
    bool isClosed = false, isClosedToPartners = false; // to visitors. There are none yet: members come always

    int32_t visitsToday = 0, visits = 0;
    DateTime day; // that the first counts for

    /// Who asks for quests, who cooks, and who brews potions.
    std::array<int32_t, 3> keepers{1001, 2001, 3001};
    std::array<int32_t, 3> booked = keepers; // who comes each week
    DateTime nextKeepers;                    // when they come

    int32_t bell = 1;               // the level of its guardian
    int32_t fire = 0;               // the kind of the one that burns; 0: none
    int32_t fireAura = 0;           // what it gives
    DateTime fireEnds;              // past: it is out
    std::vector<uint32_t> warmedBy; // who has come since it was lit: the more, the better

    std::array<int32_t, 9> dishes{}; // portions of each
    std::array<DateTime, 9> dishesEnd;

    FIELDS(guild, level, exp, isClosed, isClosedToPartners, visitsToday, visits, day, keepers, booked, nextKeepers,
           bell, fire, fireAura, fireEnds, warmedBy, dishes, dishesEnd)

    /// Of the player's guild. Refuses who is in none, or whose guild has not built one.
    static Manor& of(const Player& player);
    _MUNPA_AGIT_DATA record(const GameService& service) const;
    /// Who is in it now.
    std::vector<Player*> guests(const GameService& service) const;
    void addExperience(const GameService& service, int32_t amount);
    /// Each one counts once for a fire.
    void warmFire(const Player& guest);
    /// Its guests see it.
    void showFire(const GameService& service) const;
};

/// All of a service. They are saved with its players.
struct Manors
{
    std::vector<Manor> manors;

    static Manors& of(const GameService& service);
    /// Null if the guild has none.
    Manor* find(uint32_t guild);
    Manor& build(GameService& service, const Guild& guild);
    /// Somebody goes there. Refuses who has none.
    static void enter(const Player& player);
    /// Once a second: keepers change, and who has left the guild leaves its manor.
    static void update(GameService& service);
};

/// Something has changed: its members' records tell it, and their clients hear of it.
void showManor(const GameService& service, const Manor& manor);

/// Where it is: whoever is hired stands there.
std::unique_ptr<Zone> makeManorZone(GameService& service, int32_t id);

// ---- What makes its members stronger
/// Its bell, and its fire while it burns, wherever a member is. Who is none any more loses them.
void bless(Player& player);
/// An aura takes the place of any other of its group. 0: none of them is left. Without an end, it stays.
void replaceAura(Player& player, int32_t group, int32_t aura, DateTime end = {});

/// A sample guild has something to cook and to brew from.
void stockKitchen(Player& player);
} // namespace server
