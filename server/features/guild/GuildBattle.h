#pragma once

#include "server/world/BattleZone.h"

struct _PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO;
struct _TABLE_GUILDWAR;

namespace server
{
/// Battle between two guilds. A kill gives points to the player and to the guild, and both can buy reinforcements with their
/// points.
class GuildBattle : public BattleZone
{
public:
    using BattleZone::BattleZone;

    /// Returns the battle that the player is in. Throws Refusal outside one.
    static GuildBattle& of(Player& player);

    void describe(_PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO& info) const;
    /// Buys a reinforcement. Throws Refusal if it is not available or too expensive.
    void buy(Player& player, const _TABLE_GUILDWAR& goods);
    int32_t points(int32_t side) const { return points_.at(side - 1); }

protected:
    void prepare() override;
    void felled(const Creature& creature, Player& killer) override;
    void killed(const Player& victim, Player& killer) override;
    void ended(int32_t winner) override;

private:
    void earn(const Player& player, int32_t points);
    /// Returns the creature id of a side's guards.
    int32_t guardOf(int32_t side) const;

    std::array<int32_t, 2> points_{}; // by side
};
} // namespace server
