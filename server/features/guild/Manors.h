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

/// Saved state of a guild's manor (agit), a zone for the guild's members.
struct Manor
{
    uint32_t guild = 0; // guild id
    int32_t level = 1, exp = 0;
    bool isClosed = false, isClosedToPartners = false; // closed to guests; without effect, as only members can enter

    int32_t visitsToday = 0, visits = 0;
    DateTime day; // day of visitsToday

    /// Hired NPCs for quests, food and potions.
    std::array<int32_t, 3> keepers{1001, 2001, 3001};
    std::array<int32_t, 3> booked = keepers; // hired for the next weeks
    DateTime nextKeepers;                    // next weekly change

    int32_t bell = 1;               // level of the guardian
    int32_t fire = 0;               // type of the burning fire; 0: none
    int32_t fireAura = 0;           // aura from the fire
    DateTime fireEnds;              // in the past: the fire is out
    std::vector<uint32_t> warmedBy; // visitors since the fire was lit; more of them improve its aura

    std::array<int32_t, 9> dishes{}; // portions of each
    std::array<DateTime, 9> dishesEnd;

    FIELDS(guild, level, exp, isClosed, isClosedToPartners, visitsToday, visits, day, keepers, booked, nextKeepers,
           bell, fire, fireAura, fireEnds, warmedBy, dishes, dishesEnd)

    /// Returns the manor of the player's guild. Throws Refusal if the guild has no manor, or if the player is not a member of a
    /// guild.
    static Manor& of(const Player& player);
    _MUNPA_AGIT_DATA record(const GameService& service) const;
    /// Returns the players in the manor, except those who no longer belong to the guild and have to leave.
    std::vector<Player*> guests(const GameService& service) const;
    void addExperience(GameService& service, int32_t amount);
    /// Counts a visitor for the burning fire, once per player. More visitors improve the fire's buff.
    void warmFire(const Player& guest);
    /// Sends the state of the fire to all players that guests() returns.
    void showFire(const GameService& service) const;
};

/// All manors of the service, saved with its players.
struct Manors
{
    std::vector<Manor> manors;

    static Manors& of(const GameService& service);
    /// Returns the guild's manor, or null.
    Manor* find(uint32_t guild);
    Manor& build(GameService& service, const Guild& guild);
    /// Counts the player's visit to the guild's manor. Throws Refusal in the same cases as Manor::of().
    static void enter(const Player& player);
    /// Updates all manors and the buffs that they give. Call every second.
    static void update(GameService& service);
};

/// Updates the records of the guild's members after a change of the manor, and notifies their clients.
void showManor(GameService& service, const Manor& manor);

/// Creates the zone of a manor. Players in this zone see the NPCs that their guild has hired.
std::unique_ptr<Zone> makeManorZone(GameService& service, int32_t id);

// ---- Buffs for members
/// Applies the auras of the manor's bell and fire to a member in any zone. Removes the auras from former members.
void bless(Player& player);
/// Replaces the player's aura of this group. `aura`: 0 only removes it. `end`: unset for a permanent aura.
void replaceAura(Player& player, int32_t group, int32_t aura, DateTime end = {});

/// Gives a sample character ingredients, and the guild's manor some dishes.
void stockKitchen(Player& player);
} // namespace server
